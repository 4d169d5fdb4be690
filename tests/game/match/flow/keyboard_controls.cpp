#include "keyboard_controls.h"

#include "engine/input/devices.h"
#include "engine/ui/find.h"
#include "game/match/characters/player_camera.h"

using namespace engine;

void KeyboardControls::Act(const Character& me, const Intent& intent) {
  PressRandomKey();
  if (const glm::vec2 angles = AnglesOf(intent.look); intent.look != glm::vec3(0))
    me._PlayerCamera->RotateValue(angles.x, angles.y);
  Hold(Key::W, intent.walks);
  Hold(Key::Space, intent.jumps);
  Hold(Key::MouseLeft, intent.fires);
  Hold(Key::E, intent.uses);
}
void KeyboardControls::Wait() {
  PressRandomKey();
  if (random() % 40 == 0) PressRandomControl();
  Release();
}
void KeyboardControls::Release() {
  for (const Key key : std::set<Key>(held)) Hold(key, false);
}

void KeyboardControls::PressRandomKey() {
  static constexpr Key keys[] = {Key::Digit1,    Key::Digit1,     Key::Digit2, Key::Digit2,  Key::Digit3, Key::Digit3,
                                 Key::Digit4,    Key::Digit4,     Key::Digit5, Key::Digit6,  Key::R,      Key::R,
                                 Key::Space,     Key::Space,      Key::Space,  Key::Control, Key::Shift,  Key::F,
                                 Key::MouseLeft, Key::MouseRight, Key::F,      Key::X,       Key::B,      Key::E,
                                 Key::Enter,     Key::Tab,        Key::Back};
  if (random() % 90 != 0) return;
  const Key key = keys[random() % std::size(keys)];
  Note("key " + std::string(NameOf(key)));
  Tap(key);
  if (random() % 4 == 0) Tap(key);
}
void KeyboardControls::PressRandomControl() {
  const Ref<Object> control = random() % 4 ? AnyControl() : nullptr;
  if (!control) return Tap(Key::Back);
  Devices::MouseTo(PressPoint(*control));
  Tap(Key::MouseLeft);
}
void KeyboardControls::Hold(Key key, bool isDown) {
  if (isDown == held.contains(key)) return;
  Devices::Press(key, isDown);
  if (isDown) held.insert(key);
  else held.erase(key);
}
