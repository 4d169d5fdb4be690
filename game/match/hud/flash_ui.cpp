/*
 * Whitens the screen and rings in one routine: a quick rise, a wait until remainTime has run out,
 * and a slow fade. FlashBang replaces a running flash only by one that lasts longer than the time
 * left.
 */
#include "game/match/hud/flash_ui.h"

COMPONENT(FlashUI, Component, white)

void FlashUI::FlashBang(float time, float power) {
  if (time <= remainTime) return;
  whiteOut.Stop();
  // The stopped routine never gets to its own Remove, so the old ringing would go on under the new
  // one.
  if (ringing) ringing->Remove();
  remainTime = time;
  whiteOut = Run(WhiteOut(power));
}
Routine FlashUI::WhiteOut(float power) {
  const float target = power * .7f + .25f;
  float opacity = white->object().IsActive() ? white->colour.a : 0;
  ringing = Effect::Create("Flashbang", "");
  const auto show = [this](float strength) {
    white->SetColour({1, 1, 1, std::min(strength, 1.f)});
    if (ringing) ringing->SetVolume(std::min(strength, 1.f));
  };
  Show(white);
  for (; opacity < target; co_await NextFrame()) show(opacity = std::min(opacity + float(Time::frame) * 10, target));
  for (; remainTime > 0; co_await NextFrame()) remainTime -= float(Time::frame);
  remainTime = 0;
  for (; opacity > 0; co_await NextFrame()) show(opacity -= float(Time::frame) * .5f);
  FlashOff();
  if (ringing) ringing->Remove();
}
