#include "engine/platform/platform.h"

#include <malloc.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <thread>

namespace engine {
namespace {
std::string Variable(const char* name) {
  const char* value = std::getenv(name);
  return value ? value : "";
}
}  // namespace

std::string Platform::ContentFolder() { return "content"; }
std::string Platform::MadeContentFolder() { return SALTYARD_MADE_CONTENT; }
std::string Platform::FontFolder() { return "/usr/share/fonts/truetype"; }
std::string Platform::DataFolder(const std::string& game) {
  const std::string data = Variable("XDG_DATA_HOME"), home = Variable("HOME");
  return (data.empty() ? (home.empty() ? "." : home) + "/.local/share" : data) + "/" + game;
}

// Without a sound card only those over the network are asked: the others would complain on the terminal.
void Platform::PrepareSound() {
  if (!std::filesystem::exists("/dev/snd")) setenv("SDL_AUDIODRIVER", "pulseaudio,pipewire", false);
}

void Platform::Prepare() {
  // Otherwise each of the few threads that read a map keeps a store of freed memory to itself: 30 MB in a match.
  mallopt(M_ARENA_MAX, 1);
  // What is large lies apart, so that it takes only the pages that it uses, and all of them go back when it is freed.
  // Else it would soon lie among small things, and each match would take 15 MB more than the first.
  mallopt(M_MMAP_THRESHOLD, 1 << 18);
  // Some stays at hand, or it would be given back and asked for anew several times in each frame.
  mallopt(M_TRIM_THRESHOLD, 4 << 20);
  // Where no chip draws, the driver takes as many threads as there are cores. With two fewer a picture is there as
  // soon, for less work, and the game's own thread isn't held up.
  const unsigned cores = std::thread::hardware_concurrency();
  if (cores > 4) setenv("LP_NUM_THREADS", std::to_string(cores - 2).c_str(), false);
}

std::string Platform::Locale() {
  for (const char* name : {"LC_ALL", "LANG"})
    if (const std::string locale = Variable(name); locale.size() >= 5 && locale[2] == '_') return locale.substr(0, 5);
  return "";
}
std::string Platform::DeviceNumber() {
  std::string number;
  std::ifstream file("/etc/machine-id");
  std::getline(file, number);
  return number;
}
void Platform::GiveBackMemory() { malloc_trim(0); }
}  // namespace engine
