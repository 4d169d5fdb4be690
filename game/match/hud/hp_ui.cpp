/*
 * Shows the player's health and the flash after a hit. Attack stores the new health, and Drain
 * reads it again each frame, so a further hit just lowers the target of a drain that is already
 * running.
 */
#include "game/match/hud/hp_ui.h"

#include "game/common/ui/ui_manager.h"

COMPONENT(HPUI, Component, Hp, hpBar, hpColor)
COMPONENT(AttackedUI, UIBase, bg1, bg2)

namespace {
const Colour healthyColour{.5f, .78431374f, .25f, 1}, weakColour{1, .5f, .5f, 1}, hitColour{1, 0, 0, 1};
constexpr float drainRate = .6f;  // slow enough to see how much a hit took
}  // namespace

void HPUI::Attack(int hp, bool attackCheck) {
  health = hp;
  hpColor->SetColour(hp < 50 ? weakColour : healthyColour);
  // Without a hit to show, the bar jumps: 80 health sets it to 0.8.
  if (!attackCheck) return hpBar->Set(float(hp) / 100);
  Run(Blink());
  if (!draining) draining = Run(Drain());
}
void HPUI::Enabled() { hpBar->Set(float(health) / 100); }
void HPUI::Disabled() { Hp->SetColour(healthyColour); }
Routine HPUI::Blink() {
  for (int i = 0; i < 5; ++i) {
    Hp->SetColour(hitColour);
    co_await Seconds(.1);
    Hp->SetColour(healthyColour);
    co_await Seconds(.1);
  }
}
Routine HPUI::Drain() {
  // A loss of 30 takes half a second; max keeps the last step from going below the target.
  for (; hpBar->value > float(health) / 100; co_await NextFrame())
    hpBar->Set(std::max(float(health) / 100, hpBar->value - drainRate * float(Time::frame)));
}

void AttackedUI::Flash(bool light) { Run(Fade(light ? Colour{0, 1, 0, 1} : Colour{1, 1, 1, 1})); }
Routine AttackedUI::Fade(Colour colour) {
  for (; colour.a > 0; colour.a -= 2 * float(Time::frame), co_await NextFrame()) {
    bg1->SetColour(colour);
    bg2->SetColour(colour);
  }
  // InGameUI::Damage starts no new flash until this one has closed.
  UIManager::CloseUI<AttackedUI>();
}
