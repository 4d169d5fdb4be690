#include "engine/input/devices.h"
#include "engine/ui/find.h"
#include "engine/ui/pointers.h"
#include "engine/ui/widgets.h"
#include "game/engine.h"

// On a PC, Enter presses the button that this is in, unless something covers it.
struct EnterKey : Component {
  void LateFrame() override;  // after the chat, which Enter would open as soon as the button's popup is closed
};
COMPONENT(EnterKey, Component)

void EnterKey::LateFrame() {
  if (Devices::Kind() != DeviceKind::Desktop || !Keys::Pressed(Key::Enter)) return;
  Object& button = object().GetInAncestors<Button>()->object();
  if (WhyNotPressed(button).empty()) Pointers::Click(button);
}
