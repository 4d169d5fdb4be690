#include "atlas.h"

#include <algorithm>
#include <vector>

#include "engine/core/screen.h"
#include "packer.h"

namespace engine {
namespace {
constexpr int largePage = 1024, smallPage = 512;

struct Page {
  explicit Page(int s) : side(s) {}
  const int side;
  std::shared_ptr<Texture> texture = Texture::Make(glm::ivec2(side), Texture::Format::Colour);
  Packer packer{side};
};
std::vector<std::weak_ptr<Page>> pages;

// Repeats the pixels at the edge, so that neighbours don't shine through when the picture is enlarged.
std::vector<glm::u8vec4> WithRim(glm::ivec2 size, const glm::u8vec4* pixels) {
  std::vector<glm::u8vec4> out;
  out.reserve(size_t(size.x + 2) * size_t(size.y + 2));
  for (int y = -1; y <= size.y; ++y)
    for (int x = -1; x <= size.x; ++x)
      out.push_back(pixels[std::clamp(y, 0, size.y - 1) * size.x + std::clamp(x, 0, size.x - 1)]);
  return out;
}

// Reserves a place for a picture on the first page that has room for it, or on a new one.
std::shared_ptr<Page> Allocate(glm::ivec2 size, int newPageSide, glm::ivec2& at) {
  std::erase_if(pages, [](auto& p) { return p.expired(); });
  for (auto& p : pages)
    if (std::shared_ptr<Page> page = p.lock(); page->packer.Allocate(size, at)) return page;
  const bool isSmallEnough = pages.empty() && std::max(size.x, size.y) <= smallPage;  // all that the title needs
  const auto page = std::make_shared<Page>(isSmallEnough ? smallPage : newPageSide);
  pages.push_back(page);
  page->packer.Allocate(size, at);
  return page;
}
}  // namespace

AtlasRegion AddToAtlas(glm::ivec2 size, const glm::u8vec4* pixels) {
  const glm::ivec2 withRim = size + 2;
  const int side = Screen::Pixels().y < 800 ? smallPage : largePage;  // pictures are larger on larger screens
  const bool isLarge = size.x * size.y > side * side / 4 || std::max(withRim.x, withRim.y) > side;
  if (isLarge) return {Texture::Make(size, Texture::Format::Colour, pixels)};
  static GraphicsEdition edition;
  if (edition.Renew()) pages.clear();

  glm::ivec2 at;
  const std::shared_ptr<Page> page = Allocate(withRim, side, at);
  const std::shared_ptr<Texture> texture(page->texture.get(), [page, at](Texture*) { page->packer.Free(at); });
  texture->Update(at, withRim, WithRim(size, pixels).data());
  const glm::vec2 from = glm::vec2(at + 1) / float(page->side), to = glm::vec2(at + 1 + size) / float(page->side);
  return {texture, {from, to}};
}
}  // namespace engine
