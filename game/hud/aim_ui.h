#pragma once
#include "game/engine.h"

// The crosshair.
struct AimUI : Component {
  void AimColorChange(Colour) {}
  void ChangeColorAutoFire(bool) {}
  void SniperZoom(bool) {}
};
