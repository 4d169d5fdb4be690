#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// The crosshair.
struct AimUI : Component {
  Ref<Image> AimTop, AimBottom, AimLeft, AimRight, AimCenter;
  std::vector<Ref<Object>> AimSniper;
  Ref<Object> AutoAimObj, BaseTransform;
  std::array<Ref<Object>, 4> AutoAimTrs;

  bool IsAutoFire = false;  // as the player has chosen it

  void AimColorChange(Colour) {}
  void ChangeColorAutoFire(bool) {}
  void SniperZoom(bool) {}
};
