#include "game/lobby/tutorial/tutorial_pictures.h"

COMPONENT(Tuto_PointClick, Component, Img_Circle_OutSide, Img_Circle_InSide, Img_Arrow, arrows, Speed, ArrowDelay,
          StopTime, ScaleX, ScaleY)
COMPONENT(Tuto_IngameInfo3, Component, slider, img_enemy, aim, Speed, value)
COMPONENT(Tuto_PosMove, Component, value, Speed)
COMPONENT(Tuto_Slider, Component, Speed)

// Time in units of 1/60 second, on which `Speed` is based.
static float Steps() { return float(Time::frame) * 60; }

void Tuto_PointClick::Enabled() {
  object().SetLocalScale({ScaleX, ScaleY, 1});
  Run(Arrow());
}
void Tuto_PointClick::Frame() {
  time += float(Time::frame);
  Img_Circle_OutSide->object().SetLocalAngles({0, 0, time * Speed});
}
Routine Tuto_PointClick::Arrow() {
  for (;;) {
    for (auto& arrow : Img_Arrow) {
      arrow->Play("Tuto_Arrow");
      co_await Seconds(ArrowDelay);
    }
    Img_Circle_InSide->Play("Tuto_Bounce");
    co_await Seconds(StopTime);
  }
}

void Tuto_IngameInfo3::Frame() {
  constexpr float pause = 3;
  glm::vec3 at = img_enemy->LocalPosition();
  const bool isThere = at.x >= value;
  aim->SetColour(isThere ? Colour{1, 0, 0, 1} : Colour{0, 1, 0, 1});
  if (!isThere) {
    at.x = std::min(value, at.x - from.x / Speed * Steps());
    slider->Set(slider->value + slider->max / Speed * Steps());
  } else if ((secondsAimed += float(Time::frame)) > pause) {
    secondsAimed = 0;
    at = from;
    slider->Set(0);
  }
  img_enemy->SetLocalPosition(at);
}

void Tuto_PosMove::Frame() {
  glm::vec3 at = object().LocalPosition();
  at.x -= originalPos.x / Speed * Steps();
  object().SetLocalPosition(at.x < value ? at : originalPos);
}

void Tuto_Slider::Frame() {
  const Ref<Slider> slider = object().Get<Slider>();
  slider->Set(slider->value >= slider->max ? 0 : slider->value + slider->max / Speed * Steps());
}
