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
  constexpr float duration = MatchRules::respawnDelay;
  for (float remaining = duration; remaining > 0; remaining -= float(Time::frame), co_await NextFrame())
    Image->SetFill(remaining / duration);
  Image->SetFill(0);
}
