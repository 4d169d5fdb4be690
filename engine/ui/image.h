#pragma once
#include "widget.h"

namespace engine {

struct Image : Widget {
  ENUM_IN(Fill, uint8_t, Right, Left, Up, Down, Clock)  // direction in which fillAmount fills the image

  ReadOnly<Image, Asset<Picture>> sprite;  // null = plain colour
  ReadOnly<Image, Colour> colour;
  Colour colourBelow{-1, 0, 0};  // at the bottom edge, for a gradient; dropped when code sets another colour
  ReadOnly<Image, float> fillAmount = 1;
  Fill fill = Fill::Right;
  glm::vec4 border{0};       // nine-slice: left, top, right and bottom border, in the picture's units
  bool mirror = false;       // horizontally
  bool proportions = false;  // keeps the picture's aspect ratio; aligned to the element's pivot
  bool covers = false;       // keeps the aspect ratio, but fills the element and crops the rest
  bool round = false;        // clipped to a disc with twelve corners, to be covered by a ring
  float cut = 0;             // size of the bevel at the top right and bottom left corner, as on a steel plate
  bool touch = true;         // blocks presses on what is behind it
  float detail = 1;          // resolution factor; lower it for soft backgrounds, which are slow to render

  void SetSprite(Asset<Picture> to);
  void SetColour(Colour to);
  void SetFill(float part);  // clamped to 0..1

  void Draw(Painter& painter, const Box& box) override;
  void Prepare(Painter& painter, const Box& box) override;
  bool BlocksPointer() const override { return touch; }

 private:
  void DrawIn(Painter& painter, const Box& whole);
  AtlasRegion CropToFill(glm::vec2 pixels) const;
  void DrawBordered(Painter& painter, const Box& box, const glm::vec4& above, const glm::vec4& below);
  void DrawClock(Painter& painter, const Box& box, const AtlasRegion& region);

  float fade = 1;  // opacity set by code; also applies to colourBelow
};

// Clips its children.
struct Mask : Widget {
  bool Clips() const override { return true; }
};

// Draws its element in front of everything else on the canvas, such as opened lists.
struct InFront : Widget {
  bool IsInFront() const override { return true; }
};

}  // namespace engine
