#include "image.h"

#include "engine/render/pictures/view.h"
#include "engine/text/glyphs.h"

namespace engine {
COMPONENT(Image, Widget, sprite, colour, colourBelow, fillAmount, fill, border, mirror, proportions, covers, round, cut,
          touch, detail)
COMPONENT(Mask, Widget)
COMPONENT(InFront, Widget)

// The shadow around its element. It has the same width on all sides, even on a stretched screen.
struct Shadow : Image {
  void Draw(Painter& painter, const Box& box) override {
    constexpr float width = 32;
    Image::Draw(painter, {box.left - width, box.bottom - width, box.right + width, box.top + width});
  }
};
COMPONENT(Shadow, Image)

void Image::SetSprite(Asset<Picture> to) {
  if (sprite == to) return;
  sprite = std::move(to);
  object().Changed();
}
void Image::SetColour(Colour to) {
  if (colour == to) return;
  if (glm::vec3(colour) != glm::vec3(to)) colourBelow = Colour(-1, 0, 0);
  colour = to;
  fade = to.a;
  object().Changed();
}
void Image::SetFill(float part) {
  part = part > 0 ? std::min(part, 1.f) : 0;
  if (fillAmount == part) return;
  fillAmount = part;
  object().Changed();
}

void Image::Draw(Painter& painter, const Box& stretched) {
  const Box whole = proportions ? painter.UndoStretch(stretched) : stretched;
  DrawIn(painter, whole);
  if (proportions) painter.RestoreStretch();
}
void Image::Prepare(Painter& painter, const Box& box) {
  if (!sprite) return;
  if (sprite->IsView()) return PrepareView(*sprite);
  const Colour shown = colour;
  const float filled = fillAmount;
  colour = Colour();  // it may be invisible now and fade in or fill up later
  fillAmount = 1;
  Draw(painter, box);
  colour = shown;
  fillAmount = filled;
}
// The largest box with the picture's aspect ratio, aligned to the pivot.
static Box FitInto(const Box& box, glm::vec2 picture) {
  const glm::vec2 room = box.Size(), part = picture * std::min(room.x / picture.x, room.y / picture.y) / room;
  return {box.left * part.x, box.bottom * part.y, box.right * part.x, box.top * part.y};
}
// Reduces a box and its texture coordinates to the filled part.
static void KeepFilled(Box& box, glm::vec4& uv, Image::Fill direction, float part) {
  const glm::vec2 size = box.Size() * part, seen = glm::vec2(uv.z - uv.x, uv.w - uv.y) * part;
  switch (direction) {
    case Image::Fill::Right:
      box.right = box.left + size.x;
      uv.z = uv.x + seen.x;
      break;
    case Image::Fill::Left:
      box.left = box.right - size.x;
      uv.x = uv.z - seen.x;
      break;
    case Image::Fill::Up:
      box.top = box.bottom + size.y;
      uv.y = uv.w - seen.y;
      break;
    default:
      box.bottom = box.top - size.y;
      uv.w = uv.y + seen.y;
  }
}
// Returns the vertex at a position in the box, from -1 to 1 on both axes.
static Painter::Vertex VertexAt(glm::vec2 position, const Box& box, const AtlasRegion& region,
                                const glm::vec4& colour) {
  const glm::vec2 part = position * glm::vec2(.5f, -.5f) + .5f;  // 0 to 1, from the top left
  return {box.Centre() + position * box.Size() / 2.f,
          glm::mix(glm::vec2(region.uv.x, region.uv.y), glm::vec2(region.uv.z, region.uv.w), part), colour};
}
static void DrawDisc(Painter& painter, const Box& box, const AtlasRegion& region, const glm::vec4& colour) {
  constexpr int sides = 12;
  Painter::Vertex vertices[sides];
  for (int i = 0; i < sides; ++i) {
    const float angle = float(i) * glm::radians(360.f / sides);
    vertices[i] = VertexAt({std::sin(angle), std::cos(angle)}, box, region, colour);
  }
  painter.Polygon(region.texture, vertices, sides);
}

void Image::DrawIn(Painter& painter, const Box& whole) {
  const glm::vec4 above = colour, below = colourBelow.r < 0 ? above : glm::vec4(colourBelow) * glm::vec4(1, 1, 1, fade);
  if (std::max(above.a, below.a) <= 0 || fillAmount <= 0) return;
  Box box = sprite && proportions ? FitInto(whole, sprite->Size()) : whole;
  if (sprite && border != glm::vec4(0)) return DrawBordered(painter, box, above, below);

  AtlasRegion region{Glyphs::Atlas(), {Glyphs::White(), Glyphs::White()}, true};
  if (sprite && covers) region = CropToFill(painter.Pixels(box));
  else if (sprite) region = sprite->RegionFor(painter.Pixels(box) * detail);
  if (mirror) std::swap(region.uv.x, region.uv.z);

  if (round) return DrawDisc(painter, box, region, above);
  if (fillAmount < 1 && fill == Fill::Clock) return DrawClock(painter, box, region);
  if (fillAmount < 1) KeepFilled(box, region.uv, fill, fillAmount);
  if (cut > 0)
    return painter.BevelledQuad(region.texture, box, region.uv, std::min({cut, box.Size().x, box.Size().y}), above,
                                below);
  if (region.isOpaque && above.a >= 1 && below.a >= 1) painter.DropCovered(box);
  painter.Quad(region.texture, box, region.uv, above, below);
}

AtlasRegion Image::CropToFill(glm::vec2 pixels) const {
  const glm::vec2 own = sprite->Size(), whole = own * std::max(pixels.x / own.x, pixels.y / own.y);
  AtlasRegion region = sprite->RegionFor(whole * detail);
  const glm::vec2 off = (1.f - pixels / whole) / 2.f * glm::vec2(region.uv.z - region.uv.x, region.uv.w - region.uv.y);
  region.uv += glm::vec4(off, -off);
  return region;
}

// Nine-slice: corners keep their size, edges and centre stretch.
void Image::DrawBordered(Painter& painter, const Box& box, const glm::vec4& above, const glm::vec4& below) {
  const glm::vec2 own = sprite->Size(), size = box.Size();
  const float shrink =
      std::min({1.f, size.x / std::max(1.f, border.x + border.z), size.y / std::max(1.f, border.y + border.w)});
  const glm::vec4 b = border * shrink;
  const AtlasRegion region = sprite->RegionFor(painter.Pixels({0, 0, own.x * shrink, own.y * shrink}));
  const float x[] = {box.left, box.left + b.x, box.right - b.z, box.right},
              y[] = {box.top, box.top - b.y, box.bottom + b.w, box.bottom};
  const glm::vec2 from(region.uv.x, region.uv.y), span = glm::vec2(region.uv.z, region.uv.w) - from;
  const float u[] = {0, border.x / own.x, 1 - border.z / own.x, 1},
              v[] = {0, border.y / own.y, 1 - border.w / own.y, 1};
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 3; ++column) {
      const Box part{x[column], y[row + 1], x[column + 1], y[row]};
      if (part.right - part.left < .001f || part.top - part.bottom < .001f) continue;
      const glm::vec4 uv{from + span * glm::vec2(u[column], v[row]),
                         from + span * glm::vec2(u[column + 1], v[row + 1])};
      auto at = [&](float height) { return glm::mix(above, below, (box.top - height) / size.y); };
      painter.Quad(region.texture, part, uv, at(part.top), at(part.bottom));
    }
}

// Fills clockwise from the top, like the hand of a clock.
void Image::DrawClock(Painter& painter, const Box& box, const AtlasRegion& region) {
  static constexpr glm::vec2 corners[] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};  // clockwise
  const float end = fillAmount * 8;  // in eighths of a turn; the corners are at 1, 3, 5 and 7
  // Polygons must be convex, so each half is one of its own.
  for (int half = 0; half < 2; ++half) {
    const float start = float(half * 4);
    if (end <= start) return;
    Painter::Vertex vertices[5];
    size_t count = 0;
    const auto add = [&](glm::vec2 position) { vertices[count++] = VertexAt(position, box, region, colour); };
    add({0, 0});
    add({0, half ? -1 : 1});
    for (int k = 0; k < 2; ++k)
      if (end > start + float(1 + k * 2)) add(corners[half * 2 + k]);
    const float angle = std::min(end, start + 4) * glm::radians(45.f);
    const glm::vec2 hand(std::sin(angle), std::cos(angle));
    add(hand / std::max(std::abs(hand.x), std::abs(hand.y)));  // where the hand meets the edge of the box
    painter.Polygon(region.texture, vertices, count);
  }
}
}  // namespace engine
