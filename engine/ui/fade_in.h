#pragma once
#include "widget.h"

namespace engine {

// Fades a screen in and scales it up each time it is shown. Until it has appeared, it ignores presses: they were meant
// for what it covers. Belongs on the screen's root element, where the canvas looks for it.
struct FadeIn : Widget {
  void Enabled() override { Run(Appear()); }
  glm::vec4 Tint() const override { return {1, 1, 1, part}; }
  float Scale() const { return .96f + .04f * part; }
  static bool IsAppearing(const Object& element) {  // with its screen
    const Ref<FadeIn> screen = element.GetInAncestors<FadeIn>();
    return screen && screen->part < 1;
  }

 private:
  Routine Appear();
  float part = 1;
};

}  // namespace engine
