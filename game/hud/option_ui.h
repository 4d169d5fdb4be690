#pragma once
#include "game/engine.h"

// What the player can choose during a match, and the way out of it.
struct OptionUI : Component {
  static inline int WalkingMode = 1, SittingMode = 1, GyroscopeMode = 0, JoystickMode = 1, MeleeMode = 0, SniperMode = 0;

  void SetBlockRotate(bool) {}
  void SetCameraSensitivity(float) {}
};
