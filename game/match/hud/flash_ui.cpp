#include "game/match/hud/flash_ui.h"

COMPONENT(FlashUI, Component, white)

void FlashUI::FlashBang(float time, float power) {
  if (time <= remainTime) return;
  whiteOut.Stop();
  if (ringing) ringing->Remove();
  remainTime = time;
  whiteOut = Run(WhiteOut(power));
}
Routine FlashUI::WhiteOut(float power) {
  const float target = power * .7f + .25f;
  float part = white->object().IsActive() ? white->colour.a : 0;
  ringing = Effect::Create("Flashbang", "");
  const auto show = [this](float how) {
    white->SetColour({1, 1, 1, std::min(how, 1.f)});
    if (ringing) ringing->SetVolume(std::min(how, 1.f));
  };
  Show(white);
  for (; part < target; co_await NextFrame()) show(part = std::min(part + float(Time::frame) * 10, target));
  for (; remainTime > 0; co_await NextFrame()) remainTime -= float(Time::frame);
  remainTime = 0;
  for (; part > 0; co_await NextFrame()) show(part -= float(Time::frame) * .5f);
  FlashOff();
  if (ringing) ringing->Remove();
}
