#include "game/hud/respon_ui.h"

#include "game/hud/in_game_ui.h"

COMPONENT(ResponUI, UIBase, Image, notice)

// Screens lie above the HUD, and this one must not lie over what the player has opened there.
void ResponUI::Frame() {
  if (!InGameUI::instance) return;
  const InGameUI& hud = *InGameUI::instance;
  Show(notice,
       !hud.scoreUI->object().IsActive() && !hud.optionUI->module->IsActive() && !hud.optionUI->exitPopup->IsActive());
}

Routine ResponUI::CountDown() {
  constexpr float pause = 5;  // seconds
  for (float left = pause; left > 0; left -= float(Time::frame), co_await NextFrame()) Image->SetFill(left / pause);
  Image->SetFill(0);
}
