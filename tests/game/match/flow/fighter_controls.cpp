#include "fighter_controls.h"

#include "engine/input/devices.h"
#include "engine/ui/find.h"
#include "keyboard_controls.h"
#include "touch_controls.h"

using namespace engine;

std::unique_ptr<FighterControls> FighterControls::ForThisDevice() {
  if (Devices::Kind() == DeviceKind::Phone) return std::make_unique<TouchControls>();
  return std::make_unique<KeyboardControls>();
}

glm::vec2 FighterControls::AnglesOf(glm::vec3 way) {
  return glm::degrees(glm::vec2(std::atan2(-way.y, std::hypot(way.x, way.z)), std::atan2(way.x, way.z)));
}
void FighterControls::Tap(Key key) {
  for (const bool isDown : {true, false}) Devices::Press(key, isDown);
}
Ref<Object> FighterControls::AnyControl() {
  std::vector<ShownElement> all = ListShown();
  std::erase_if(all, [](const ShownElement& one) {
    return one.type == "Label" || one.path.find("exit") != one.path.npos || one.path.find("leave") != one.path.npos;
  });
  if (all.empty()) return nullptr;
  const std::string& path = all[random() % all.size()].path;
  const Found found = FindShown(path);
  if (!found.element || !WhyNotPressed(*found.element).empty()) return nullptr;
  Note("press " + path);
  return found.element;
}

void FighterControls::Note(std::string action) {
  constexpr size_t reported = 15;
  actions.push_back(fmt::format("{:.2f} s: {}", Time::now, action));
  if (actions.size() > reported) actions.pop_front();
}
std::string FighterControls::LastActions() const {
  std::string all;
  for (const std::string& one : actions) all += "\n    " + one;
  return all;
}
