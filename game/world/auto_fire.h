#pragma once
#include "game/engine.h"

// Shoots by itself when an enemy is before the muzzle.
struct AutoFire : Component {
  bool isOn = false;
  void Set(bool on) { isOn = on; }
};
