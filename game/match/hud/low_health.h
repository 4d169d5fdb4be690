#pragma once
#include "engine/ui/image.h"
#include "game/engine.h"

// The edges of the picture beat while little health is left.
struct LowHealth : Component {
  Ref<Image> edges;

  void Frame() override;

 private:
  float beat = 0;
};
