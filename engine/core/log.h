#pragma once
#include <fmt/format.h>

#include <functional>
#include <string>
#include <string_view>

namespace engine {

// One line each, on standard error and to whoever listens (the console, tests). Any thread may write.
struct Log {
  static void Line(std::string_view text);
  template <class... A>
  static void Line(fmt::format_string<A...> format, A&&... args) {
    Line(std::string_view(fmt::format(format, std::forward<A>(args)...)));
  }
  static void Detail(std::string_view text);  // to whoever listens alone
  static void Once(std::string_view text);    // the first time only, for what would repeat each frame
  static void Listen(std::function<void(std::string_view)> listener);  // one; an empty one ends it
  static void Quiet(bool on);                                          // nothing on standard error
};

}  // namespace engine
