#pragma once
#include "game/engine.h"

// On a device wider than the layout: no wider than a picture that keeps its proportions, so that this stays at the left
// edge, with what stands above and below.
struct EvenWidth : Component {
  void Created() override { width = object().Size().x; }
  void Enabled() override { Frame(); }
  void Frame() override;

 private:
  float width = 0;
};
