#pragma once
#include "engine/core/object.h"
#include "engine/core/steps.h"

namespace engine {

// Of an element whose pictures few players ever see: they are made when first drawn, or asked for beforehand.
struct Seldom : Component {};

// The screens' part of each frame. Templates may say `text` for captions; a Button brings its Image along.
struct Ui {
  static void Begin();       // once, when the content is open
  static void Draw();        // before each frame that is drawn
  static Steps FirstUses();  // of pictures and figures, by all that there is, hidden or not, but nothing Seldom
  static Steps FirstUses(const Object& part);
};

}  // namespace engine
