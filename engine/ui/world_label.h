#pragma once
#include <array>

#include "engine/core/tracked.h"
#include "painter.h"

namespace engine {
struct Camera;

// Text at a position in the scene, always upright and sharp: names over heads, distances. Walls hide it unless
// `through` is set. It shrinks with the distance in three steps, so that its glyphs are rendered in three sizes only. A
// label that would cover a nearer one fades out; labels never move aside.
struct WorldLabel : Tracked<WorldLabel> {
  std::string text;
  Asset<Font> font;
  int fontSize = 28;  // close up, on a screen 1080 high
  Colour colour;
  bool through = false, plate = false;  // plate: dark background, readable anywhere
  float part = -1;                      // filled fraction of the bar below the text; negative = no bar

  static void DrawAll();  // for the main camera, and for cameras shown in its picture, such as scopes

 private:
  struct Shown {
    bool isChosen = false;
    float strength = 0;  // opacity
    Painter::GlyphSize glyphSize;
  };
  struct Seen;
  static void DrawFor(const Camera& camera, float fadeStep);
  static void Find(const Camera& camera, size_t viewIndex, std::vector<Seen>& labels);
  static void Choose(const Camera& camera, std::vector<Seen>& labels, float fadeStep);
  static void Draw(const Camera& camera, const Seen& seen, Painter& painter, FlatMesh& mesh);

  TextLayout layout;
  std::array<Shown, 2> shown;  // for the main camera and for others
};

// Labels behind this element of the screen fade out.
struct CoversLabels : Tracked<CoversLabels> {};

}  // namespace engine
