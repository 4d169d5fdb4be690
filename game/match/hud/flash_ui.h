#pragma once
#include "engine/ui/image.h"
#include "game/engine.h"
#include "game/match/effects/effect.h"

// The effect of a flashbang: a white screen and ringing ears.
struct FlashUI : Component {
  Ref<Image> white;

  void FlashBang(float time, float power);  // seconds; power from 0 to 1
  void FlashOff() { Hide(white); }

 private:
  Routine WhiteOut(float power);
  float remainTime = 0;
  RoutineHandle whiteOut;
  Ref<Effect> ringing;
};
