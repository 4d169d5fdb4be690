#include "game/hud/respon_ui.h"

COMPONENT(ResponUI, UIBase, Image)

Routine ResponUI::CountDown() {
  constexpr float pause = 5;  // seconds
  for (float left = pause; left > 0; left -= float(Time::frame), co_await NextFrame()) Image->SetFill(left / pause);
  Image->SetFill(0);
}
