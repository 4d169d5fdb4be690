#include "painter.h"

#include <algorithm>
#include <cmath>

#include "engine/render/scene/drawing.h"

namespace engine {
namespace {
constexpr size_t maxVertices = 16;  // of a polygon, after clipping
}

Colour Readable(const Colour& colour) {
  static constexpr std::pair<glm::vec3, const char*> pure[] = {{{0, 0, 1}, "blue"},
                                                               {{1, 0, 0}, "red"},
                                                               {{0, 1, 0}, "green"},
                                                               {{0, .7254902f, 0}, "green"},
                                                               {{1, .92156863f, .015686275f}, "yellow"},
                                                               {{.7137255f, .7254902f, 0}, "yellow"},
                                                               {{.7254902f, .24705882f, 0}, "orange"}};
  Colour shown = colour;
  for (auto& [code, name] : pure)
    if (glm::vec3(colour) == code) Colour::Read(name, shown);
  shown.a = colour.a;
  return shown;
}

void Painter::Begin(FlatMesh& to, float pixelsPerUnit, glm::vec2 pixels) {
  mesh = &to;
  std::swap(before, static_cast<FlatShape&>(*mesh));
  Clear();
  perUnit = pixelsPerUnit;
  half = pixels / 2.f;
  unfinished = false;
}
void Painter::Clear() {
  mesh->Clear();
  used = 0;
}
void Painter::End() {
  for (size_t i = 0; i < used; ++i) {
    const std::vector<uint32_t>& indices = layers[i].indices;
    mesh->ranges.push_back({std::move(layers[i].texture), uint32_t(mesh->indices.size()), uint32_t(indices.size())});
    mesh->indices.insert(mesh->indices.end(), indices.begin(), indices.end());
  }
  if (before != *mesh) ++mesh->version;
  before.Clear();
}
void Painter::Enter(const Plane& p, const Box& c, const glm::vec4& t, bool g) {
  plane = p;
  clip = c;
  tint = t;
  grey = g;
}
glm::vec4 Painter::Tinted(const glm::vec4& colour) const {
  const float light = glm::dot(glm::vec3(colour), glm::vec3(.3f, .59f, .11f));
  return (grey ? glm::vec4(glm::vec3(light), colour.a) : colour) * tint;
}

// Keeps only the rotation of skewed axes. The scale is their smallest stretch in any direction, so that the result fits
// at any rotation.
static Plane WithoutSkew(const Plane& skewed) {
  const glm::vec2 x = skewed.x, y = skewed.y;
  const float side = x.x * y.y < x.y * y.x ? -1 : 1;  // -1 = seen from behind
  // Every 2x2 matrix is the sum of a scaled rotation and a scaled reflection (both doubled here). Its smallest stretch,
  // the smaller singular value, is the difference between their scales.
  const glm::vec2 rotation(x.x + side * y.y, x.y - side * y.x), reflection(x.x - side * y.y, x.y + side * y.x);
  const glm::vec2 along = rotation * ((1 - glm::length(reflection) / glm::length(rotation)) / 2);
  return {skewed.origin, {along, 0}, {glm::vec2(-along.y, along.x) * side, 0}};
}
Box Painter::UndoStretch(const Box& b) {
  stretchedPlane = plane;
  if (plane.IsSkewed()) {
    plane = WithoutSkew(plane);
    return b;
  }
  const float x = glm::length(plane.x), y = glm::length(plane.y), smaller = std::min(x, y);
  if (smaller <= 0 || std::abs(x - y) < .001f * smaller) return b;
  plane.x *= smaller / x;
  plane.y *= smaller / y;
  return {b.left * x / smaller, b.bottom * y / smaller, b.right * x / smaller, b.top * y / smaller};
}
void Painter::ClipTo(const Box& box) { clip = clip.Intersection(plane.BoundingBox(box)); }

void Painter::DropCovered(const Box& box) {
  const Box seen = plane.BoundingBox(box).Intersection(clip);
  const glm::vec2 edge = (half - .5f) / perUnit;
  const bool all = seen.left <= -edge.x && seen.right >= edge.x && seen.bottom <= -edge.y && seen.top >= edge.y;
  if (!all || !plane.IsAligned() || tint.a < 1) return;
  Clear();
  mesh->hidesAll = true;
}

glm::vec2 Painter::Pixels(const Box& box) const {
  // One step less than in the scene, because screens must stay readable.
  const int halved = std::max(0, Drawing::textureLimit - 1);
  return box.Size() * glm::vec2(glm::length(plane.x), glm::length(plane.y)) * (perUnit / float(1 << halved));
}

// Aligns a box to whole pixels; it stays at least one pixel wide and high.
Box Painter::SnapToPixels(const Box& box) const {
  if (!plane.IsAligned()) return box;
  const auto snap = [](float& from, float& to, float pixelsPerUnit, float origin) {
    const float first = std::round(from * pixelsPerUnit + origin);
    const float end = std::max(std::round(to * pixelsPerUnit + origin), to > from ? first + 1 : first);
    from = (first - origin) / pixelsPerUnit;
    to = (end - origin) / pixelsPerUnit;
  };
  Box snapped = box;
  snap(snapped.left, snapped.right, plane.x.x * perUnit, plane.origin.x * perUnit + half.x);
  snap(snapped.bottom, snapped.top, plane.y.y * perUnit, plane.origin.y * perUnit + half.y);
  return snapped;
}

void Painter::Fill(const Box& box, const glm::vec4& above, const glm::vec4& below) {
  const glm::vec2 white = Glyphs::White();
  Quad(Glyphs::Atlas(), box, {white, white}, above, below);
}
void Painter::Quad(const std::shared_ptr<Texture>& texture, const Box& box, const glm::vec4& uv, const glm::vec4& above,
                   const glm::vec4& below) {
  const Box b = SnapToPixels(box);
  const Vertex vertices[] = {{{b.left, b.top}, {uv.x, uv.y}, above},
                             {{b.right, b.top}, {uv.z, uv.y}, above},
                             {{b.right, b.bottom}, {uv.z, uv.w}, below},
                             {{b.left, b.bottom}, {uv.x, uv.w}, below}};
  Polygon(texture, vertices, std::size(vertices));
}
void Painter::BevelledQuad(const std::shared_ptr<Texture>& texture, const Box& box, const glm::vec4& uv, float cut,
                           const glm::vec4& above, const glm::vec4& below) {
  const Box b = SnapToPixels(box);
  const glm::vec2 size = b.Size();
  Vertex vertices[] = {{{b.left, b.top}},     {{b.right - cut, b.top}},   {{b.right, b.top - cut}},
                       {{b.right, b.bottom}}, {{b.left + cut, b.bottom}}, {{b.left, b.bottom + cut}}};
  for (Vertex& v : vertices) {
    const glm::vec2 part = (v.position - glm::vec2(b.left, b.top)) / size * glm::vec2(1, -1);
    v.uv = glm::mix(glm::vec2(uv.x, uv.y), glm::vec2(uv.z, uv.w), part);
    v.colour = glm::mix(above, below, part.y);
  }
  Polygon(texture, vertices, std::size(vertices));
}
void Painter::Polygon(const std::shared_ptr<Texture>& texture, const Vertex* vertices, size_t count) {
  if (!texture) return void(unfinished = true);
  PlacedVertex placed[maxVertices];
  for (size_t i = 0; i < count; ++i)
    placed[i] = {plane.At(vertices[i].position), vertices[i].uv, Tinted(vertices[i].colour)};
  Add(texture, placed, count);
}

// Clips a convex polygon, and adds it as a triangle fan.
void Painter::Add(const std::shared_ptr<Texture>& texture, PlacedVertex* vertices, size_t count) {
  count = Clip(vertices, count);
  if (count < 3) return;
  const uint32_t first = uint32_t(mesh->vertices.size());
  Box shape{1e9f, 1e9f, -1e9f, -1e9f};
  for (size_t i = 0; i < count; ++i) {
    const PlacedVertex& v = vertices[i];
    mesh->vertices.push_back({v.position, v.uv, glm::u8vec4(glm::clamp(v.colour, 0.f, 1.f) * 255.f + .5f)});
    shape = shape.Joined({v.position.x, v.position.y, v.position.x, v.position.y});
  }
  std::vector<uint32_t>& indices = IndicesFor(texture, shape);
  for (uint32_t i = 2; i < count; ++i)
    for (uint32_t k : {0u, i - 1, i}) indices.push_back(first + k);
}

bool Painter::Layer::Overlaps(const Box& shape) const {
  return around.Overlaps(shape) &&
         std::any_of(boxes.begin(), boxes.end(), [&](const Box& b) { return b.Overlaps(shape); });
}
// Returns the indices of the topmost layer with that texture. Adds a new layer if there is none, or if one above it
// would cover the shape.
std::vector<uint32_t>& Painter::IndicesFor(const std::shared_ptr<Texture>& texture, const Box& shape) {
  size_t above = used;  // index of the layer above the one that is looked at
  while (above > 0 && layers[above - 1].texture != texture && !layers[above - 1].Overlaps(shape)) --above;
  if (above == 0 || layers[above - 1].texture != texture) {
    above = ++used;
    if (layers.size() < used) layers.resize(used);
    Layer& added = layers[used - 1];
    added.texture = texture;
    added.around = shape;
    added.boxes.clear();
    added.indices.clear();
  }
  Layer& layer = layers[above - 1];
  layer.around = layer.around.Joined(shape);
  layer.boxes.push_back(shape);
  return layer.indices;
}

// Clips a convex polygon to the current box, one edge after the other (Sutherland-Hodgman). Returns the new number of
// vertices.
size_t Painter::Clip(PlacedVertex* vertices, size_t count) const {
  const auto isInside = [&](const PlacedVertex& v) { return clip.Has(glm::vec2(v.position)); };
  if (std::all_of(vertices, vertices + count, isInside)) return count;
  count = ClipAtEdge(vertices, count, 0, clip.left, 1);
  count = ClipAtEdge(vertices, count, 1, clip.bottom, 1);
  count = ClipAtEdge(vertices, count, 0, clip.right, -1);
  return ClipAtEdge(vertices, count, 1, clip.top, -1);
}
size_t Painter::ClipAtEdge(PlacedVertex* vertices, size_t count, int axis, float edge, float inwards) {
  const auto depth = [&](const PlacedVertex& v) { return (v.position[axis] - edge) * inwards; };  // negative = outside
  if (std::all_of(vertices, vertices + count, [&](const PlacedVertex& v) { return depth(v) >= 0; })) return count;
  PlacedVertex clipped[maxVertices];
  size_t n = 0;
  for (size_t i = 0; i < count; ++i) {
    const PlacedVertex &a = vertices[i], &b = vertices[(i + 1) % count];
    const float depthA = depth(a), depthB = depth(b);
    if (depthA >= 0 && n < maxVertices) clipped[n++] = a;
    const bool crossesEdge = (depthA < 0) != (depthB < 0);
    if (crossesEdge && n < maxVertices) {
      const float part = depthA / (depthA - depthB);
      clipped[n++] = {glm::mix(a.position, b.position, part), glm::mix(a.uv, b.uv, part),
                      glm::mix(a.colour, b.colour, part)};
    }
  }
  std::copy_n(clipped, n, vertices);
  return n;
}

// ---- text

// While a label changes its size, its cached glyphs are stretched. They are rendered again once the size is stable.
void Painter::UpdateGlyphSize(GlyphSize& glyphs, float pixels) {
  const float stretch = glyphs.size > 0 ? pixels / glyphs.size : 0;
  if (pixels == glyphs.before || stretch < .6f || stretch > 1.6f) glyphs.size = pixels;
  else if (pixels != glyphs.size) unfinished = true;
  glyphs.before = pixels;
}

void Painter::Text(const TextLayout& text, const Box& box, float fontSize, TextAlign align, const glm::vec4& colour,
                   bool shadow, GlyphSize& glyphSize) {
  const float pixels = glm::length(plane.y) * perUnit * fontSize;
  if (pixels < 1) return;
  UpdateGlyphSize(glyphSize, pixels);
  const PlacedText placed{text, box, fontSize, align, colour, glyphSize.size * text.Scale()};
  if (shadow) {
    // An outline keeps text readable on bright and dark ground. It consists of four copies behind the text.
    const float width = std::max(1.f, std::round(pixels / 22));
    for (glm::vec2 shift : {glm::vec2(-width, width), {width, width}, {-width, -width}, {width, -width}})
      DrawLines(placed, shift, true);
  }
  DrawLines(placed, {0, 0}, false);
}

// shift: in pixels
void Painter::DrawLines(const PlacedText& text, glm::vec2 shift, bool isOutline) {
  const TextLayout& layout = text.layout;
  const Box& box = text.box;
  const float fontSize = text.fontSize, scale = layout.Scale(), height = layout.Size(fontSize).y;
  const int column = int(text.align) % 3,
            row = int(text.align) / 3;  // 0 = left or top, 1 = centre, 2 = right or bottom
  const float top = row == 0 ? box.top : row == 2 ? box.bottom + height : box.Centre().y + height / 2;
  glm::vec2 pen(0, top - TextLayout::baseline * scale * fontSize);
  const auto draw = [&](const TextLayout::Glyph& g) {
    glm::vec4 colour =
        g.span < 0 ? text.colour : glm::vec4(layout.ColourOf(g.span)) * glm::vec4(1, 1, 1, text.colour.a);
    if (isOutline) colour = glm::vec4(0, 0, 0, colour.a * .42f);
    if (g.face) DrawGlyph(g, pen + g.offset * fontSize, fontSize * scale, colour, text.glyphPixels, shift);
    pen.x += g.advance * fontSize;
  };
  for (const TextLayout::Line& line : layout.Lines()) {
    const float width = line.width * fontSize;
    pen.x = column == 0 ? box.left : column == 2 ? box.right - width : box.Centre().x - width / 2;
    for (uint32_t i = line.first; i < line.first + line.count; ++i) draw(layout.Drawn(i));
    if (line.cut)
      for (const TextLayout::Glyph& g : layout.Ellipsis()) draw(g);
    pen.y -= layout.LinePitch() * scale * fontSize;
  }
}

// Glyphs in their original size are aligned to whole pixels. Others are stretched or rotated with the element.
void Painter::DrawGlyph(const TextLayout::Glyph& g, glm::vec2 pen, float fontSize, const glm::vec4& colour,
                        float glyphPixels, glm::vec2 shift) {
  const glm::vec2 stretch = glm::vec2(plane.x.x, plane.y.y) * perUnit * fontSize / glyphPixels;
  const bool isAligned = plane.IsAligned() && std::abs(stretch.x - 1) < .001f && std::abs(stretch.y - 1) < .001f;
  const glm::vec2 penPixel = glm::vec2(plane.At(pen)) * perUnit + half;
  const Glyphs::Entry& glyph = Glyphs::Find(*g.face, g.id, glyphPixels, isAligned ? penPixel.x : 0);
  if (!glyph.size.x) return;
  const Corners corners =
      isAligned ? AlignedCorners(glyph, penPixel, shift) : StretchedCorners(glyph, pen, fontSize / glyphPixels, shift);
  const glm::vec4 tinted = Tinted(colour);
  PlacedVertex vertices[maxVertices];
  vertices[0] = {corners[0], glyph.from, tinted};
  vertices[1] = {corners[1], {glyph.to.x, glyph.from.y}, tinted};
  vertices[2] = {corners[2], glyph.to, tinted};
  vertices[3] = {corners[3], {glyph.from.x, glyph.to.y}, tinted};
  Add(Glyphs::Atlas(), vertices, corners.size());
}
Painter::Corners Painter::AlignedCorners(const Glyphs::Entry& glyph, glm::vec2 penPixel, glm::vec2 shift) const {
  const glm::vec2 pixel(std::floor(penPixel.x), std::round(penPixel.y));
  const glm::vec2 corner = pixel + glm::vec2(glyph.at) + shift - half;
  const glm::vec2 a = corner / perUnit, b = (corner + glm::vec2(glyph.size.x, -glyph.size.y)) / perUnit;
  const float z = plane.origin.z;
  return {glm::vec3(a.x, a.y, z), {b.x, a.y, z}, {b.x, b.y, z}, {a.x, b.y, z}};
}
Painter::Corners Painter::StretchedCorners(const Glyphs::Entry& glyph, glm::vec2 pen, float unitsPerPixel,
                                           glm::vec2 shift) const {
  const glm::vec2 a = pen + (glm::vec2(glyph.at) + shift) * unitsPerPixel;
  const glm::vec2 b = a + glm::vec2(glyph.size.x, -glyph.size.y) * unitsPerPixel;
  return {plane.At(a), plane.At({b.x, a.y}), plane.At(b), plane.At({a.x, b.y})};
}
}  // namespace engine
