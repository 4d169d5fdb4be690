#pragma once
#include "engine/render/pictures/flat.h"
#include "engine/render/pictures/picture.h"
#include "engine/text/text_layout.h"
#include "plane.h"

namespace engine {

ENUM(TextAlign, uint8_t, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)

// Code names some colours in their purest form or dark, which hurt or vanish on a dark ground: the theme's are drawn.
Colour Readable(const Colour& colour);

// What elements draw themselves with while their canvas is built. Boxes are in the element's own units, around its
// pivot; whole pixels are kept where an element stands straight, so that lines and letters are crisp.
class Painter {
 public:
  struct Corner {
    glm::vec2 at, uv{0};
    glm::vec4 colour{1};
  };
  struct Letters {  // how large a label's letters were drawn last
    float size = 0, before = 0;
  };

  void Begin(FlatMesh& mesh, float pixelsPerUnit, glm::vec2 pixels, float distance);
  void End();
  void Enter(const Plane& plane, const Box& clip, const glm::vec4& tint, bool grey = false);

  Box Even(const Box& box);  // in units that are as wide as high on the picture, until Uneven
  void Uneven() { plane = uneven; }
  void CutAt(const Box& box);  // what is drawn after it, until the next element
  void Hide(const Box& box);   // nothing will shine through what comes there

  void Fill(const Box& box, const glm::vec4& above, const glm::vec4& below);
  void Shape(const std::shared_ptr<Texture>& texture, const Corner* corners, size_t count);  // convex
  void Part(const std::shared_ptr<Texture>& texture, const Box& box, const glm::vec4& uv, const glm::vec4& above,
            const glm::vec4& below);
  // With two of its corners cut off.
  void Plate(const std::shared_ptr<Texture>& texture, const Box& box, const glm::vec4& uv, float cut,
             const glm::vec4& above, const glm::vec4& below);
  void Text(const TextLayout& text, const Box& box, float fontSize, TextAlign align, const glm::vec4& colour,
            bool shadow, Letters& letters);

  glm::vec2 Pixels(const Box& box) const;  // how many of a picture's own it needs
  bool IsUnfinished() const {
    return unfinished;
  }  // letters or pictures are still to come: build again in the next frame

 private:
  struct Point {
    glm::vec3 at;
    glm::vec2 uv;
    glm::vec4 colour;
  };
  // Each change of the texture costs a draw call. So what has the same one is drawn together wherever nothing that has
  // another lies between.
  struct Layer {
    std::shared_ptr<Texture> texture;
    Box around;              // all of its shapes
    std::vector<Box> boxes;  // of each
    std::vector<uint32_t> indices;

    bool Meets(const Box& shape) const;
  };
  std::vector<uint32_t>& IndicesFor(const std::shared_ptr<Texture>& texture, const Box& shape);
  void Clear();
  Box Whole(const Box& box) const;
  glm::vec4 Tinted(const glm::vec4& colour) const;
  void Add(const std::shared_ptr<Texture>& texture, Point* points, size_t count);
  size_t Clip(Point* points, size_t count) const;
  void Glyph(const TextLayout::Glyph& g, glm::vec2 pen, float fontSize, const glm::vec4& colour, float drawn,
             glm::vec2 shift);

  FlatMesh* mesh = nullptr;
  FlatShape before;           // what it looked like
  std::vector<Layer> layers;  // kept, so that a frame allocates nothing
  size_t used = 0;            // of them
  float perUnit = 1, distance = 0;
  glm::vec2 half{0};
  Plane plane, uneven;
  Box clip;
  glm::vec4 tint{1};
  bool grey = false;
  bool unfinished = false;
};

}  // namespace engine
