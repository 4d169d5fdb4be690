#include "atlas.h"

#include <algorithm>
#include <map>
#include <vector>

namespace engine {
namespace {
constexpr int side = 1024;

// Rows of pictures of like height, from the top down. Who goes leaves his place to others.
struct Page {
  struct Row {
    int top, height;
    std::map<int, int> used;  // from left to right: where each begins and ends

    int Gap(int width) const {
      int left = 0;
      for (auto [from, to] : used) {
        if (from - left >= width) return left;
        left = to;
      }
      return side - left >= width ? left : -1;
    }
  };
  std::shared_ptr<Texture> texture = Texture::Make(glm::ivec2(side), Texture::Format::Colour);
  std::vector<Row> rows;

  bool Take(glm::ivec2 size, glm::ivec2& at) {
    Row* best = nullptr;
    for (Row& r : rows)
      if (r.height >= size.y && r.height <= size.y * 3 / 2 + 8 && (!best || r.height < best->height) &&
          r.Gap(size.x) >= 0)
        best = &r;
    if (!best) {
      while (!rows.empty() && rows.back().used.empty()) rows.pop_back();
      const int top = rows.empty() ? 0 : rows.back().top + rows.back().height;
      if (top + size.y > side) return false;
      best = &rows.emplace_back(Row{top, size.y, {}});
    }
    at = {best->Gap(size.x), best->top};
    best->used[at.x] = at.x + size.x;
    return true;
  }
  void Leave(glm::ivec2 at) {
    for (Row& r : rows)
      if (r.top == at.y) r.used.erase(at.x);
  }
};
std::vector<std::weak_ptr<Page>> pages;

// With its rim doubled, so that neighbours do not shine through when it is drawn larger.
std::vector<glm::u8vec4> WithRim(glm::ivec2 size, const glm::u8vec4* pixels) {
  std::vector<glm::u8vec4> out;
  out.reserve(size_t(size.x + 2) * size_t(size.y + 2));
  for (int y = -1; y <= size.y; ++y)
    for (int x = -1; x <= size.x; ++x)
      out.push_back(pixels[std::clamp(y, 0, size.y - 1) * size.x + std::clamp(x, 0, size.x - 1)]);
  return out;
}
}  // namespace

PicturePlace PlaceInAtlas(glm::ivec2 size, const glm::u8vec4* pixels) {
  const glm::ivec2 whole = size + 2;
  if (std::max(whole.x, whole.y) > side) return {Texture::Make(size, Texture::Format::Colour, pixels)};
  static GraphicsEdition edition;
  if (edition.Renew()) pages.clear();
  std::erase_if(pages, [](auto& p) { return p.expired(); });

  glm::ivec2 at;
  std::shared_ptr<Page> page;
  for (auto& one : pages)
    if (page = one.lock(); page->Take(whole, at)) break;
    else page = nullptr;
  if (!page) {
    page = std::make_shared<Page>();
    pages.push_back(page);
    page->Take(whole, at);
  }
  const std::shared_ptr<Texture> texture(page->texture.get(), [page, at](Texture*) { page->Leave(at); });
  texture->Update(at, whole, WithRim(size, pixels).data());
  const glm::vec2 from = glm::vec2(at + 1) / float(side), to = glm::vec2(at + 1 + size) / float(side);
  return {texture, {from, to}};
}
}  // namespace engine
