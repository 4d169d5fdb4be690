#include "glyphs.h"

#include <cmath>
#include <cstdlib>
#include <cstring>
#include <memory>
#include <unordered_map>

#include "engine/render/pictures/packer.h"

namespace engine {
namespace {
constexpr int atlasSize = 2048, minHeight = 512, whiteSize = 4;

struct Key {
  const Face* face;
  uint32_t glyph;
  uint16_t fontSize, shift;  // in quarters of a pixel; shift: of the pen within its pixel
  bool operator==(const Key&) const = default;
};
struct Hash {
  size_t operator()(const Key& k) const {
    return (size_t(k.face) >> 4) * 31 + k.glyph * 2654435761u + size_t(k.fontSize) * 40503u + size_t(k.shift) * 97u;
  }
};

struct Atlas {
  // calloc, so that unused rows take no memory
  std::unique_ptr<uint8_t, decltype(&std::free)> memory{static_cast<uint8_t*>(std::calloc(atlasSize, atlasSize)),
                                                        std::free};
  uint8_t* const pixels = memory.get();
  std::shared_ptr<Texture> texture;
  int height = minHeight;  // of the texture, which grows on demand
  std::unordered_map<Key, Glyphs::Entry, Hash> entries;
  Packer packer{atlasSize};
  int changedFrom = atlasSize, changedTo = 0, end = 0;  // rows; no glyphs from `end` on
  uint32_t edition = 1;
  GraphicsEdition madeFor;

  Atlas() { Begin(); }
  void Begin() {
    entries.clear();
    for (int y = 0; y < whiteSize; ++y) std::memset(&pixels[size_t(y) * atlasSize], 255, whiteSize);
    glm::ivec2 corner;
    packer.Clear();
    packer.Allocate(glm::ivec2(whiteSize + 1), corner);
    changedFrom = 0;
    changedTo = end = whiteSize + 1;
  }
  void Upload() {
    texture->Update({0, changedFrom}, {atlasSize, changedTo - changedFrom}, &pixels[size_t(changedFrom) * atlasSize]);
    changedFrom = atlasSize;
    changedTo = 0;
  }
  // Text that was already drawn in this frame keeps the old texture, which therefore needs its latest glyphs.
  void ReplaceTexture() {
    if (texture && !madeFor.IsOutdated() && changedFrom < changedTo) Upload();
    texture = nullptr;
    ++edition;
  }
  void Grow() {
    ReplaceTexture();
    height *= 2;
    for (auto& [key, entry] : entries)
      for (glm::vec2* at : {&entry.from, &entry.to}) at->y /= 2;
  }
  glm::vec2 TextureCoordinates(glm::ivec2 at) const { return glm::vec2(at) / glm::vec2(atlasSize, height); }
  // Adds a glyph. If there is no room left, starts again with an empty atlas.
  Glyphs::Entry Put(const Face::Picture& p) {
    glm::ivec2 at;
    const glm::ivec2 padded = p.size + 1;  // an empty border separates neighbours
    if (!p.size.x || !p.size.y || std::max(padded.x, padded.y) > atlasSize - whiteSize) return {};
    if (!packer.Allocate(padded, at)) {
      ReplaceTexture();
      std::memset(pixels, 0, size_t(atlasSize) * atlasSize);
      Begin();
      packer.Allocate(padded, at);
    }
    while (at.y + padded.y > height) Grow();
    for (int y = 0; y < p.size.y; ++y)
      std::memcpy(&pixels[size_t(at.y + y) * atlasSize + size_t(at.x)], &p.coverage[size_t(y) * size_t(p.size.x)],
                  size_t(p.size.x));
    changedFrom = std::min(changedFrom, at.y);
    changedTo = std::max(changedTo, at.y + padded.y);
    end = std::max(end, changedTo);
    return {TextureCoordinates(at), TextureCoordinates(at + p.size), p.size, p.at};
  }
};
Atlas& TheAtlas() {
  static Atlas* const atlas = new Atlas;  // never destroyed: the texture ends with the window
  return *atlas;
}
}  // namespace

const Glyphs::Entry& Glyphs::Find(const Face& face, uint32_t glyph, float pixels, float x) {
  const int shift = int((x - std::floor(x)) * 4);
  const Key key{&face, glyph, uint16_t(std::lround(pixels * 4)), uint16_t(shift)};
  auto& atlas = TheAtlas();
  if (auto i = atlas.entries.find(key); i != atlas.entries.end()) return i->second;
  const Entry entry = atlas.Put(face.Draw(glyph, float(key.fontSize) / 4, float(shift) / 4));
  return atlas.entries[key] = entry;
}
glm::vec2 Glyphs::White() { return TheAtlas().TextureCoordinates(glm::ivec2(whiteSize / 2)); }
uint32_t Glyphs::Edition() { return TheAtlas().edition; }
const std::shared_ptr<Texture>& Glyphs::Atlas() {
  auto& atlas = TheAtlas();
  if (atlas.madeFor.Renew() || !atlas.texture) {
    atlas.texture = Texture::Make({atlasSize, atlas.height}, Texture::Format::Grey);
    atlas.changedFrom = 0;
    atlas.changedTo = atlas.end;
  }
  return atlas.texture;
}
void Glyphs::Upload() {
  auto& atlas = TheAtlas();
  if (atlas.changedFrom < atlas.changedTo && Atlas()) atlas.Upload();
}
}  // namespace engine
