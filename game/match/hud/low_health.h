#pragma once
#include "engine/ui/image.h"
#include "game/engine.h"

// Pulses the edges of the screen while the player's health is low.
struct LowHealth : Component {
  Ref<Image> edges;

  void Frame() override;

 private:
  float beat = 0;
};
