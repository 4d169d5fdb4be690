#pragma once
#include "widget.h"

namespace engine {

struct Image : Widget {
  ENUM_IN(Fill, uint8_t, Right, Left, Up, Down, Clock)  // which way it grows with fillAmount

  ReadOnly<Image, Asset<Picture>> sprite;  // none: plain colour
  ReadOnly<Image, Colour> colour;
  Colour colourBelow{-1, 0, 0};  // at the lower edge, until code sets another colour
  ReadOnly<Image, float> fillAmount = 1;
  Fill fill = Fill::Right;
  glm::vec4 border{0};       // left, top, right and bottom of the picture, in its own units, keep their size
  bool mirror = false;       // left and right
  bool proportions = false;  // the picture's own; it stays where the element's pivot is
  bool covers = false;       // keeps them, too, but fills the element: what is too much is cut off
  bool round = false;        // cut to a disc of twelve corners, for a ring to hide
  float cut = 0;             // the top right and bottom left corner are cut off so far, as of a plate of steel
  bool touch = true;         // a press ends here
  float detail = 1;          // of the picture's pixels: a soft ground needs few, and takes long to make otherwise

  void SetSprite(Asset<Picture> to);
  void SetColour(Colour to);
  void SetFill(float part);  // kept within 0 and 1

  void Draw(Painter& painter, const Box& box) override;
  void Prepare(Painter& painter, const Box& box) override;
  bool Catches() const override { return touch; }

 private:
  void DrawIn(Painter& painter, const Box& whole);
  AtlasRegion Covering(glm::vec2 pixels) const;
  void DrawBordered(Painter& painter, const Box& box, const glm::vec4& above, const glm::vec4& below);
  void DrawClock(Painter& painter, const Box& box, const AtlasRegion& region);
};

// Cuts what lies in it at its edges.
struct Mask : Widget {
  bool Clips() const override { return true; }
};

// Lies in front of everything else on its canvas, whatever holds it: opened lists.
struct InFront : Widget {
  bool IsInFront() const override { return true; }
};

}  // namespace engine
