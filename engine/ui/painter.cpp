#include "painter.h"

#include <algorithm>
#include <cmath>

#include "engine/render/scene/drawing.h"
#include "engine/text/glyphs.h"

namespace engine {
namespace {
constexpr size_t maxCorners = 16;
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

void Painter::Begin(FlatMesh& to, float pixelsPerUnit, glm::vec2 pixels, float canvasDistance) {
  mesh = &to;
  std::swap(before, static_cast<FlatShape&>(*mesh));
  Clear();
  perUnit = pixelsPerUnit;
  half = pixels / 2.f;
  distance = canvasDistance;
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

// Removes the skew. Uses the smallest stretch of the original axes as the scale, so that the result fits at any
// rotation.
static Plane WithoutSkew(const Plane& leaning) {
  const glm::vec2 x = leaning.x, y = leaning.y;
  const float side = x.x * y.y < x.y * y.x ? -1 : 1;  // -1 = seen from behind
  const glm::vec2 turned(x.x + side * y.y, x.y - side * y.x), stretched(x.x - side * y.y, x.y + side * y.x);
  const glm::vec2 along = turned * ((1 - glm::length(stretched) / glm::length(turned)) / 2);
  return {leaning.origin, {along, 0}, {glm::vec2(-along.y, along.x) * side, 0}};
}
Box Painter::UndoStretch(const Box& b) {
  stretchedPlane = plane;
  const float x = glm::length(plane.x), y = glm::length(plane.y), s = std::min(x, y);
  if (plane.IsSkewed()) {
    plane = WithoutSkew(plane);
    return b;
  }
  if (s <= 0 || std::abs(x - y) < .001f * s) return b;
  plane.x *= s / x;
  plane.y *= s / y;
  return {b.left * x / s, b.bottom * y / s, b.right * x / s, b.top * y / s};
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
Box Painter::SnapToPixels(const Box& b) const {
  if (!plane.IsAligned()) return b;
  auto whole = [&](float from, float to, int axis) {
    const float scale = plane.x.x * perUnit, scaleY = plane.y.y * perUnit;
    const float s = axis ? scaleY : scale, base = plane.origin[axis] * perUnit + half[axis];
    const float a = std::round(from * s + base), z = std::max(std::round(to * s + base), to > from ? a + 1 : a);
    return glm::vec2((a - base) / s, (z - base) / s);
  };
  const glm::vec2 x = whole(b.left, b.right, 0), y = whole(b.bottom, b.top, 1);
  return {x.x, y.x, x.y, y.y};
}

void Painter::Fill(const Box& box, const glm::vec4& above, const glm::vec4& below) {
  const glm::vec2 white = Glyphs::White();
  Quad(Glyphs::Atlas(), box, {white, white}, above, below);
}
void Painter::Quad(const std::shared_ptr<Texture>& texture, const Box& box, const glm::vec4& uv, const glm::vec4& above,
                   const glm::vec4& below) {
  const Box b = SnapToPixels(box);
  const Corner corners[] = {{{b.left, b.top}, {uv.x, uv.y}, above},
                            {{b.right, b.top}, {uv.z, uv.y}, above},
                            {{b.right, b.bottom}, {uv.z, uv.w}, below},
                            {{b.left, b.bottom}, {uv.x, uv.w}, below}};
  Polygon(texture, corners, 4);
}
void Painter::BevelledQuad(const std::shared_ptr<Texture>& texture, const Box& box, const glm::vec4& uv, float cut,
                           const glm::vec4& above, const glm::vec4& below) {
  const Box b = SnapToPixels(box);
  const glm::vec2 size = b.Size();
  Corner corners[] = {{{b.left, b.top}},     {{b.right - cut, b.top}},   {{b.right, b.top - cut}},
                      {{b.right, b.bottom}}, {{b.left + cut, b.bottom}}, {{b.left, b.bottom + cut}}};
  for (Corner& c : corners) {
    const glm::vec2 part = (c.at - glm::vec2(b.left, b.top)) / size * glm::vec2(1, -1);
    c.uv = glm::mix(glm::vec2(uv.x, uv.y), glm::vec2(uv.z, uv.w), part);
    c.colour = glm::mix(above, below, part.y);
  }
  Polygon(texture, corners, std::size(corners));
}
void Painter::Polygon(const std::shared_ptr<Texture>& texture, const Corner* corners, size_t count) {
  if (!texture) return void(unfinished = true);
  Point points[maxCorners];
  for (size_t i = 0; i < count; ++i) points[i] = {plane.At(corners[i].at), corners[i].uv, Tinted(corners[i].colour)};
  Add(texture, points, count);
}

void Painter::Add(const std::shared_ptr<Texture>& texture, Point* points, size_t count) {
  count = Clip(points, count);
  if (count < 3) return;
  const uint32_t first = uint32_t(mesh->vertices.size());
  Box shape{1e9f, 1e9f, -1e9f, -1e9f};
  for (size_t i = 0; i < count; ++i) {
    Point& p = points[i];
    // Distance from the canvas's plane only affects the depth test, not the position on the screen.
    if (distance > 0 && p.at.z != 0) p.at *= glm::vec3(glm::vec2(std::max(.01f, (distance + p.at.z) / distance)), 1);
    mesh->vertices.push_back({p.at, p.uv, glm::u8vec4(glm::clamp(p.colour, 0.f, 1.f) * 255.f + .5f)});
    shape = shape.Joined({p.at.x, p.at.y, p.at.x, p.at.y});
  }
  std::vector<uint32_t>& indices = IndicesFor(texture, shape);
  for (uint32_t i = 2; i < count; ++i)
    for (uint32_t k : {0u, i - 1, i}) indices.push_back(first + k);
}

bool Painter::Layer::Overlaps(const Box& shape) const {
  return around.Overlaps(shape) &&
         std::any_of(boxes.begin(), boxes.end(), [&](const Box& b) { return b.Overlaps(shape); });
}
std::vector<uint32_t>& Painter::IndicesFor(const std::shared_ptr<Texture>& texture, const Box& shape) {
  size_t i = used;
  while (i > 0 && layers[i - 1].texture != texture && !layers[i - 1].Overlaps(shape)) --i;
  if (i == 0 || layers[i - 1].texture != texture) {
    i = ++used;
    if (layers.size() < used) layers.resize(used);
    layers[i - 1].texture = texture;
    layers[i - 1].around = shape;
    layers[i - 1].boxes.clear();
    layers[i - 1].indices.clear();
  }
  Layer& layer = layers[i - 1];
  layer.around = layer.around.Joined(shape);
  layer.boxes.push_back(shape);
  return layer.indices;
}

size_t Painter::Clip(Point* points, size_t count) const {
  for (int side = 0; side < 4; ++side) {
    const int axis = side & 1;
    const float edge = side == 0   ? clip.left
                       : side == 1 ? clip.bottom
                       : side == 2 ? clip.right
                                   : clip.top,
                sign = side < 2 ? 1.f : -1.f;
    auto inside = [&](const Point& p) { return (p.at[axis] - edge) * sign; };
    bool all = true;
    for (size_t i = 0; i < count && all; ++i) all = inside(points[i]) >= 0;
    if (all) continue;
    Point out[maxCorners];
    size_t n = 0;
    for (size_t i = 0; i < count; ++i) {
      const Point &a = points[i], &b = points[(i + 1) % count];
      const float from = inside(a), to = inside(b);
      if (from >= 0 && n < maxCorners) out[n++] = a;
      if ((from < 0) != (to < 0) && n < maxCorners) {
        const float part = from / (from - to);
        out[n++] = {glm::mix(a.at, b.at, part), glm::mix(a.uv, b.uv, part), glm::mix(a.colour, b.colour, part)};
      }
    }
    std::copy_n(out, n, points);
    count = n;
    if (!count) return 0;
  }
  return count;
}

// ---- text

void Painter::Text(const TextLayout& text, const Box& box, float fontSize, TextAlign align, const glm::vec4& colour,
                   bool shadow, GlyphSize& glyphSize) {
  // While a label changes its size, its cached glyphs are stretched. They are rendered again once the size is stable.
  const float now = glm::length(plane.y) * perUnit * fontSize, ratio = glyphSize.size > 0 ? now / glyphSize.size : 0;
  if (now < 1) return;
  if (now == glyphSize.before || ratio < .6f || ratio > 1.6f) glyphSize.size = now;
  else if (now != glyphSize.size) unfinished = true;
  glyphSize.before = now;

  const float row = text.LinePitch() * text.Scale() * fontSize, height = text.Size(fontSize).y;
  const int column = int(align) % 3, upright = int(align) / 3;
  const float top = upright == 0 ? box.top : upright == 2 ? box.bottom + height : box.Middle().y + height / 2;
  // Width of the outline, which keeps text readable on bright and dark ground.
  const float edge = std::max(1.f, std::round(now / 22));
  const glm::vec2 shifts[] = {{-edge, edge}, {edge, edge}, {-edge, -edge}, {edge, -edge}, {0, 0}};
  for (int layer = shadow ? 0 : 4; layer < 5; ++layer) {
    const glm::vec2 shift = shifts[layer];
    glm::vec2 pen(0, top - TextLayout::baseline * text.Scale() * fontSize);
    for (const TextLayout::Line& line : text.Lines()) {
      const float width = line.width * fontSize;
      pen.x = column == 0 ? box.left : column == 2 ? box.right - width : box.Middle().x - width / 2;
      auto draw = [&](const TextLayout::Glyph& g) {
        glm::vec4 c = g.span < 0 ? colour : glm::vec4(text.ColourOf(g.span)) * glm::vec4(1, 1, 1, colour.a);
        if (layer < 4) c = glm::vec4(0, 0, 0, c.a * .42f);
        if (g.face)
          Glyph(g, pen + g.offset * fontSize, fontSize * text.Scale(), c, glyphSize.size * text.Scale(), shift);
        pen.x += g.advance * fontSize;
      };
      for (uint32_t i = line.first; i < line.first + line.count; ++i) draw(text.Drawn(i));
      if (line.cut)
        for (const TextLayout::Glyph& g : text.Ellipsis()) draw(g);
      pen.y -= row;
    }
  }
}

void Painter::Glyph(const TextLayout::Glyph& g, glm::vec2 pen, float fontSize, const glm::vec4& colour, float drawn,
                    glm::vec2 shift) {
  // Relative to the cached glyphs.
  const glm::vec2 scale = glm::vec2(plane.x.x, plane.y.y) * perUnit * fontSize / drawn;
  const bool sharp = plane.IsAligned() && std::abs(scale.x - 1) < .001f && std::abs(scale.y - 1) < .001f;
  const glm::vec4 shown = Tinted(colour);
  Point points[maxCorners];
  if (sharp) {
    const glm::vec2 at = glm::vec2(plane.At(pen)) * perUnit + half;
    const Glyphs::Entry& p = Glyphs::Find(*g.face, g.id, drawn, at.x);
    if (!p.size.x) return;
    const glm::vec2 corner = glm::vec2(std::floor(at.x), std::round(at.y)) + glm::vec2(p.at) + shift - half;
    const glm::vec2 a = corner / perUnit, b = (corner + glm::vec2(p.size.x, -p.size.y)) / perUnit;
    const float z = plane.origin.z;
    points[0] = {{a.x, a.y, z}, p.from, shown};
    points[1] = {{b.x, a.y, z}, {p.to.x, p.from.y}, shown};
    points[2] = {{b.x, b.y, z}, p.to, shown};
    points[3] = {{a.x, b.y, z}, {p.from.x, p.to.y}, shown};
  } else {
    const Glyphs::Entry& p = Glyphs::Find(*g.face, g.id, drawn, 0);
    if (!p.size.x) return;
    const float unit = fontSize / drawn;
    const glm::vec2 a = pen + (glm::vec2(p.at) + shift) * unit, b = a + glm::vec2(p.size.x, -p.size.y) * unit;
    points[0] = {plane.At(a), p.from, shown};
    points[1] = {plane.At({b.x, a.y}), {p.to.x, p.from.y}, shown};
    points[2] = {plane.At(b), p.to, shown};
    points[3] = {plane.At({a.x, b.y}), {p.from.x, p.to.y}, shown};
  }
  Add(Glyphs::Atlas(), points, 4);
}
}  // namespace engine
