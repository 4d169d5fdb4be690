#pragma once
#include <array>

#include "engine/render/pictures/flat.h"
#include "engine/render/pictures/picture.h"
#include "engine/text/glyphs.h"
#include "engine/text/text_layout.h"
#include "plane.h"

namespace engine {

ENUM(TextAlign, uint8_t, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)

// Replaces some pure or dark colours, which are hard to read on a dark background, with those of the theme.
Colour Readable(const Colour& colour);

// Draws elements into the mesh of their canvas. Boxes are in the element's own units, relative to its pivot. Elements
// that aren't rotated are aligned to whole pixels, which keeps lines and letters crisp.
class Painter {
 public:
  struct Vertex {
    glm::vec2 position, uv{0};
    glm::vec4 colour{1};
  };
  struct GlyphSize {  // font sizes in pixels: of the cached glyphs, and at the last build
    float size = 0, before = 0;
  };

  void Begin(FlatMesh& mesh, float pixelsPerUnit, glm::vec2 pixels);
  void End();
  void Enter(const Plane& plane, const Box& clip, const glm::vec4& tint, bool grey = false);

  Box UndoStretch(const Box& box);  // switches to units of equal length on both axes, until RestoreStretch
  void RestoreStretch() { plane = stretchedPlane; }
  void ClipTo(const Box& box);       // clips everything else that the element draws
  void DropCovered(const Box& box);  // an opaque shape follows here; drops what it covers if it fills the screen

  void Fill(const Box& box, const glm::vec4& above, const glm::vec4& below);
  void Polygon(const std::shared_ptr<Texture>& texture, const Vertex* vertices, size_t count);  // convex
  void Quad(const std::shared_ptr<Texture>& texture, const Box& box, const glm::vec4& uv, const glm::vec4& above,
            const glm::vec4& below);
  // With the top right and bottom left corner cut off.
  void BevelledQuad(const std::shared_ptr<Texture>& texture, const Box& box, const glm::vec4& uv, float cut,
                    const glm::vec4& above, const glm::vec4& below);
  void Text(const TextLayout& text, const Box& box, float fontSize, TextAlign align, const glm::vec4& colour,
            bool shadow, GlyphSize& glyphSize);

  glm::vec2 Pixels(const Box& box) const;           // resolution that a picture needs to fill the box
  bool IsUnfinished() const { return unfinished; }  // letters or pictures are still missing: build again next frame

 private:
  struct PlacedVertex {  // on the canvas, before clipping
    glm::vec3 position;
    glm::vec2 uv;
    glm::vec4 colour;
  };
  struct PlacedText {
    const TextLayout& layout;
    Box box;
    float fontSize;
    TextAlign align;
    glm::vec4 colour;
    float glyphPixels;  // font size of the cached glyphs
  };
  // Each change of texture costs a draw call. Shapes with the same texture are therefore drawn together, unless a shape
  // with another texture lies between them.
  struct Layer {
    std::shared_ptr<Texture> texture;
    Box around;              // bounding box of all shapes
    std::vector<Box> boxes;  // of each shape
    std::vector<uint32_t> indices;

    bool Overlaps(const Box& shape) const;
  };
  std::vector<uint32_t>& IndicesFor(const std::shared_ptr<Texture>& texture, const Box& shape);
  void Clear();
  Box SnapToPixels(const Box& box) const;
  glm::vec4 Tinted(const glm::vec4& colour) const;
  void Add(const std::shared_ptr<Texture>& texture, PlacedVertex* vertices, size_t count);
  size_t Clip(PlacedVertex* vertices, size_t count) const;
  static size_t ClipAtEdge(PlacedVertex* vertices, size_t count, int axis, float edge, float inwards);
  void UpdateGlyphSize(GlyphSize& glyphs, float pixels);
  void DrawLines(const PlacedText& text, glm::vec2 shift, bool isOutline);
  void DrawGlyph(const TextLayout::Glyph& g, glm::vec2 pen, float fontSize, const glm::vec4& colour, float glyphPixels,
                 glm::vec2 shift);
  using Corners = std::array<glm::vec3, 4>;  // of a glyph on the canvas, clockwise from the top left
  Corners AlignedCorners(const Glyphs::Entry& glyph, glm::vec2 penPixel, glm::vec2 shift) const;
  Corners StretchedCorners(const Glyphs::Entry& glyph, glm::vec2 pen, float unitsPerPixel, glm::vec2 shift) const;

  FlatMesh* mesh = nullptr;
  FlatShape before;           // previous contents, to detect changes
  std::vector<Layer> layers;  // kept between frames to avoid allocations
  size_t used = 0;            // number of layers in use
  float perUnit = 1;          // pixels per unit of the canvas
  glm::vec2 half{0};          // half the canvas, in pixels
  Plane plane, stretchedPlane;
  Box clip;
  glm::vec4 tint{1};
  bool grey = false;
  bool unfinished = false;
};

}  // namespace engine
