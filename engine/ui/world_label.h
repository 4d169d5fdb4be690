#pragma once
#include <array>

#include "engine/core/live.h"
#include "painter.h"

namespace engine {
struct Camera;

// Text at a place of the scene, always upright and sharp: names over heads, distances. Walls hide it, unless it says
// `through`. It becomes smaller with the distance in three steps, so that its letters are drawn only thrice. Whoever
// would cover a nearer one fades away, and none leaves its place.
struct WorldLabel : Live<WorldLabel> {
  std::string text;
  Asset<Font> font;
  int fontSize = 28;  // near by; 1080 are the height of the picture
  Colour colour;
  bool through = false, plate = false;  // a dark one behind the letters, for any ground
  float part = -1;                      // of a bar below the text that is full; less than none: no bar

  static void DrawAll();  // for the main camera, and for scopes and the like, which show their pictures within its own

 private:
  struct Shown {
    bool isChosen = false;
    float strength = 0;  // of its colour
    Painter::Letters letters;
  };
  struct Seen;
  static void DrawFor(const Camera& camera, float fades);
  static void Find(const Camera& camera, size_t within, std::vector<Seen>& labels);
  static void Choose(std::vector<Seen>& labels, float fades);
  static void Draw(const Camera& camera, const Seen& seen, Painter& painter, FlatMesh& mesh);

  TextLayout layout;
  std::array<Shown, 2> shown;  // by the main camera, by others
};

}  // namespace engine
