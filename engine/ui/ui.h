#pragma once
#include "engine/core/object.h"
#include "engine/core/steps.h"

namespace engine {

// Marks an element that is rarely visible: its pictures are created when first drawn, or on request.
struct LazyPictures : Component {};

// The UI's part of each frame.
struct Ui {
  static void Begin();         // call once, after opening the content
  static void Draw();          // call before drawing a frame
  static Steps WarmUpSteps();  // create the pictures and digits of all elements, hidden ones too, except LazyPictures
  static Steps WarmUpSteps(const Object& part);
};

}  // namespace engine
