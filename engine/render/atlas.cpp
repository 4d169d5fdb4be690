/*
 * Packs small pictures into shared square textures, row by row. Pages refer to their texture
 * weakly, so the returned places keep it alive, and a page is dropped at the next call after the
 * last of them is gone. Space within a live page is never reused.
 */
#include "atlas.h"

#include <algorithm>
#include <vector>

namespace engine {
namespace {
constexpr int side = 1024;

// Rows of pictures of like height, from the top down.
struct Page {
  struct Row {
    int top, height, used;
  };
  std::weak_ptr<Texture> texture;
  std::vector<Row> rows;
  int filled = 0;

  bool Find(glm::ivec2 size, glm::ivec2& at) {
    Row* best = nullptr;
    // Takes the lowest row that fits without wasting much height: a picture 20 high accepts rows
    // from 20 to 38.
    for (Row& r : rows)
      if (r.height >= size.y && r.height <= size.y * 3 / 2 + 8 && r.used + size.x <= side && (!best || r.height < best->height)) best = &r;
    if (!best) {
      // Only the height is checked for a new row, so the caller must rule out pictures wider than
      // a page.
      if (filled + size.y > side) return false;
      best = &rows.emplace_back(Row{filled, size.y, 0});
      filled += size.y;
    }
    at = {best->used, best->top};
    best->used += size.x;
    return true;
  }
};
std::vector<Page> pages;

// With its rim doubled, so that neighbours do not shine through when it is drawn larger.
std::vector<glm::u8vec4> WithRim(glm::ivec2 size, const glm::u8vec4* pixels) {
  std::vector<glm::u8vec4> out;
  out.reserve(size_t(size.x + 2) * size_t(size.y + 2));
  for (int y = -1; y <= size.y; ++y)
    for (int x = -1; x <= size.x; ++x) out.push_back(pixels[std::clamp(y, 0, size.y - 1) * size.x + std::clamp(x, 0, size.x - 1)]);
  return out;
}
}  // namespace

PicturePlace PlaceInAtlas(glm::ivec2 size, const glm::u8vec4* pixels) {
  const glm::ivec2 whole = size + 2;
  if (std::max(whole.x, whole.y) > side) return {Texture::Make(size, Texture::Format::Colour, pixels)};
  std::erase_if(pages, [](auto& p) { return p.texture.expired(); });

  glm::ivec2 at;
  std::shared_ptr<Texture> texture;
  for (Page& page : pages)
    if (page.Find(whole, at)) {
      texture = page.texture.lock();
      break;
    }
  if (!texture) {
    texture = Texture::Make(glm::ivec2(side), Texture::Format::Colour);
    pages.push_back({texture});
    pages.back().Find(whole, at);
  }
  texture->Update(at, whole, WithRim(size, pixels).data());
  // Leaves out the rim: a picture 30 wide placed at 0 spans 1/1024 to 31/1024.
  const glm::vec2 from = glm::vec2(at + 1) / float(side), to = glm::vec2(at + 1 + size) / float(side);
  return {texture, {from, to}};
}
}  // namespace engine
