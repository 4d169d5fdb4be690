#pragma once
#include "widget.h"

namespace engine {

// Fades a screen in and scales it up each time it is shown. Pointer events use the final size from the start. Belongs
// on the screen's root element, where the canvas looks for it.
struct FadeIn : Widget {
  void Enabled() override { Run(Appear()); }
  glm::vec4 Tint() const override { return {1, 1, 1, part}; }
  float Scale() const { return .96f + .04f * part; }

 private:
  Routine Appear();
  float part = 1;
};

}  // namespace engine
