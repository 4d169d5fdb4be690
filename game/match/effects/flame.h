#pragma once
#include "game/engine.h"

// The muzzle flash of the player's own weapon. Attached to the muzzle, so that it follows the recoil.
struct Flame : Component {
  static Ref<Flame> At(Object& muzzle);  // creates it as a child of the muzzle
  void Flash();
  void Frame() override;

 private:
  double endsAt = 0;
};
