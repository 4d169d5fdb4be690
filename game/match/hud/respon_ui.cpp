#include "game/match/hud/respon_ui.h"

#include "game/match/hud/in_game_ui.h"
#include "messages/match_rules.h"

COMPONENT(ResponUI, UIBase, Image, notice)

// Screens are drawn above the HUD. This one must not cover what the player has opened there.
void ResponUI::Frame() {
  if (!InGameUI::instance) return;
  const InGameUI& hud = *InGameUI::instance;
  const Ref<Object> opened[] = {&hud.scoreUI->object(), hud.optionUI->module, hud.optionUI->exitPopup,
                                hud.weaponInfoUI->weaponSlotPop};
  Show(notice, std::none_of(std::begin(opened), std::end(opened), [](const auto& one) { return one->IsActive(); }));
}

Routine ResponUI::CountDown() {
  constexpr float pause = MatchRules::secondsDead;
  for (float left = pause; left > 0; left -= float(Time::frame), co_await NextFrame()) Image->SetFill(left / pause);
  Image->SetFill(0);
}
