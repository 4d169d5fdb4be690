#pragma once
#include "engine/core/live.h"
#include "painter.h"

namespace engine {

// Text at a place of the scene, always upright and sharp: names over heads, distances. Walls hide it, unless it says
// `through`. It becomes smaller with the distance in three steps, so that its letters are drawn only thrice. Whoever
// would cover a nearer one fades away, and none leaves its place.
struct WorldLabel : Live<WorldLabel> {
  std::string text;
  Asset<Font> font;
  int fontSize = 28;  // near by; 1080 are the height of the picture
  Colour colour;
  bool through = false;

  static void DrawAll();  // what the main camera sees

 private:
  TextLayout layout;
  Painter::Letters letters;
  bool isChosen = false;
  float strength = 0;  // of its colour
};

}  // namespace engine
