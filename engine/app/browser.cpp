#include "browser.h"

#include <SDL2/SDL.h>

#include "engine/core/log.h"

namespace engine {
static std::string last;
static bool allowed = true;

void Browser::Open(const std::string& address) {
  if (!address.starts_with("https://") && !address.starts_with("http://"))
    return Log::Line("not a web address: {}", address);
  last = address;
  Log::Line("opening in the browser: {}", address);
  if (allowed && SDL_OpenURL(address.c_str())) Log::Line("can't open the browser: {}", SDL_GetError());
}
void Browser::Allow(bool on) {
  allowed = on;
  last.clear();  // from an earlier game in this process
}
const std::string& Browser::LastAddress() { return last; }
}  // namespace engine
