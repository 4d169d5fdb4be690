#pragma once
#include "game/engine.h"

// The flash at the player's own muzzle: it keeps to it while the weapon jumps.
struct Flame : Component {
  static Ref<Flame> At(Object& muzzle);  // made there
  void Flash();
  void Frame() override;

 private:
  double until = 0;
};
