#pragma once
#include "widget.h"

namespace engine {

// A screen that appears and grows to its size whenever it is shown. Presses find it where it will be, from the first
// moment on. Its canvas looks for it on the screen itself.
struct FadeIn : Widget {
  void Enabled() override { Run(Appear()); }
  glm::vec4 Tint() const override { return {1, 1, 1, part}; }
  float Scale() const { return .96f + .04f * part; }

 private:
  Routine Appear();
  float part = 1;
};

}  // namespace engine
