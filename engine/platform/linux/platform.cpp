#include "engine/platform/platform.h"

#include <dlfcn.h>
#include <malloc.h>

#include <csignal>
#include <cstdlib>
#include <fstream>
#include <thread>

namespace engine {
namespace {
std::string Variable(const char* name) {
  const char* value = std::getenv(name);
  return value ? value : "";
}
void IgnoreAlsaError(const char*, int, const char*, int, const char*, ...) {}
}  // namespace

std::string Platform::ContentFolder() { return "content"; }
std::string Platform::GeneratedContentFolder() { return SALTYARD_MADE_CONTENT; }
std::string Platform::FontFolder() { return "/usr/share/fonts/truetype"; }
std::string Platform::DataFolder(const std::string& game) {
  const std::string data = Variable("XDG_DATA_HOME"), home = Variable("HOME");
  return (data.empty() ? (home.empty() ? "." : home) + "/.local/share" : data) + "/" + game;
}

// Without a sound device, PipeWire and ALSA would write errors to the terminal at each attempt to find one.
void Platform::PrepareSound() {
  setenv("PIPEWIRE_DEBUG", "0", false);
  const auto setHandler = dlsym(RTLD_DEFAULT, "snd_lib_error_set_handler");
  if (setHandler) reinterpret_cast<int (*)(decltype(&IgnoreAlsaError))>(setHandler)(IgnoreAlsaError);
}

void Platform::Prepare() {
  // Quits properly when the terminal is closed, so that preferences are saved. SDL only does this for other signals.
  const auto previous = std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
  if (previous == SIG_IGN) std::signal(SIGHUP, SIG_IGN);  // started with nohup
  // A single arena for all threads: otherwise those that load a map each keep their freed memory, 30 MB in a match.
  mallopt(M_ARENA_MAX, 1);
  // Allocates large blocks separately, so that they only take the pages in use and return them all when freed.
  // Otherwise they would end up between small blocks, and later matches would take 15 MB more than the first.
  mallopt(M_MMAP_THRESHOLD, 1 << 18);
  // Keeps some free memory, which would otherwise be returned and requested again several times per frame.
  mallopt(M_TRIM_THRESHOLD, 4 << 20);
  // Without a GPU, the driver uses as many threads as there are cores. With two fewer, a frame is drawn just as fast
  // for less work, and the game's own thread isn't held up.
  const unsigned cores = std::thread::hardware_concurrency();
  if (cores > 4) setenv("LP_NUM_THREADS", std::to_string(cores - 2).c_str(), false);
}

std::string Platform::Locale() {
  for (const char* name : {"LC_ALL", "LANG"}) {
    const std::string locale = Variable(name);  // such as "fil_PH.UTF-8"
    const size_t country = locale.find('_') + 1;
    if (country && locale.size() >= country + 2) return locale.substr(0, country + 2);
  }
  return "";
}
std::string Platform::DeviceId() {
  std::string id;
  std::ifstream file("/etc/machine-id");
  std::getline(file, id);
  return id;
}
void Platform::ReleaseMemory() { malloc_trim(0); }
}  // namespace engine
