// The console command "touches", for scripts that test gestures.
#include <fmt/format.h>

#include "engine/app/console.h"
#include "engine/input/touch.h"

namespace {

std::string DescribeTouches() {
  constexpr const char* phases[] = {"Began", "Moved", "Stationary", "Ended", "Cancelled"};
  std::string all;
  for (const engine::ScreenTouch& touch : engine::Touches::All())
    all += fmt::format(
        "===== touchId[{}] =====\nphase: {}\nposition: ({:.1f}, {:.1f})\ndelta: ({:.1f}, {:.1f})\nisDrag: {}\n"
        "===================================\n",
        touch.finger, phases[size_t(touch.phase)], touch.position.x, touch.position.y, touch.delta.x, touch.delta.y,
        touch.position != touch.start);
  return all;
}
const engine::ConsoleCommand touches{"touches", "lists the fingers on the screen, in pixels from its bottom left",
                                     DescribeTouches};

}  // namespace
