#include "log.h"

#include <cstdio>
#include <mutex>
#include <set>

namespace engine {
namespace {
std::mutex mutex;
std::function<void(std::string_view)> currentListener;
bool quiet = false;
}  // namespace

void Log::Line(std::string_view text) {
  std::lock_guard lock(mutex);
  if (!quiet) std::fprintf(stderr, "%.*s\n", int(text.size()), text.data());
  if (currentListener) currentListener(text);
}
void Log::Detail(std::string_view text) {
  std::lock_guard lock(mutex);
  if (currentListener) currentListener(text);
}
void Log::Once(std::string_view text) {
  static std::set<std::string, std::less<>> logged;
  {
    std::lock_guard lock(mutex);
    if (!logged.emplace(text).second) return;
  }
  Line(text);
}
void Log::Listen(std::function<void(std::string_view)> listener) {
  std::lock_guard lock(mutex);
  currentListener = std::move(listener);
}
void Log::Quiet(bool on) {
  std::lock_guard lock(mutex);
  quiet = on;
}
}  // namespace engine
