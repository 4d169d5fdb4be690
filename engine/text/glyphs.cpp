#include "glyphs.h"

#include <cmath>
#include <cstdlib>
#include <cstring>
#include <memory>
#include <unordered_map>

#include "engine/render/pictures/packer.h"

namespace engine {
namespace {
constexpr int side = 2048, leastHeight = 512, white = 4;

struct Key {
  const Face* face;
  uint32_t glyph;
  uint16_t quarters, shift;
  bool operator==(const Key&) const = default;
};
struct Hash {
  size_t operator()(const Key& k) const {
    return (size_t(k.face) >> 4) * 31 + k.glyph * 2654435761u + size_t(k.quarters) * 40503u + size_t(k.shift) * 97u;
  }
};

struct Atlas {
  // calloc, so that unused rows take no memory
  std::unique_ptr<uint8_t, decltype(&std::free)> memory{static_cast<uint8_t*>(std::calloc(side, side)), std::free};
  uint8_t* const pixels = memory.get();
  std::shared_ptr<Texture> texture;
  int height = leastHeight;  // of the texture, which grows on demand
  std::unordered_map<Key, Glyphs::Entry, Hash> entries;
  Packer packer{side};
  int changedFrom = side, changedTo = 0, end = 0;  // rows; no glyphs from `end` on
  uint32_t edition = 1;
  GraphicsEdition madeFor;

  Atlas() { Begin(); }
  void Begin() {
    entries.clear();
    for (int y = 0; y < white; ++y) std::memset(&pixels[size_t(y) * side], 255, white);
    glm::ivec2 corner;
    packer.Clear();
    packer.Take(glm::ivec2(white + 1), corner);
    changedFrom = 0;
    changedTo = end = white + 1;
  }
  void Grow() {
    height *= 2;
    texture = nullptr;
    for (auto& [key, entry] : entries)
      for (glm::vec2* at : {&entry.from, &entry.to}) at->y /= 2;
    ++edition;
  }
  glm::vec2 PartOf(glm::ivec2 at) const { return glm::vec2(at) / glm::vec2(side, height); }
  Glyphs::Entry Put(const Face::Picture& p) {
    glm::ivec2 at;
    const glm::ivec2 whole = p.size + 1;  // an empty border separates neighbours
    if (!p.size.x || !p.size.y || std::max(whole.x, whole.y) > side - white) return {};
    if (!packer.Take(whole, at)) {
      std::memset(pixels, 0, size_t(side) * side);
      Begin();
      ++edition;
      packer.Take(whole, at);
    }
    while (at.y + whole.y > height) Grow();
    for (int y = 0; y < p.size.y; ++y)
      std::memcpy(&pixels[size_t(at.y + y) * side + size_t(at.x)], &p.coverage[size_t(y) * size_t(p.size.x)],
                  size_t(p.size.x));
    changedFrom = std::min(changedFrom, at.y);
    changedTo = std::max(changedTo, at.y + whole.y);
    end = std::max(end, changedTo);
    return {PartOf(at), PartOf(at + p.size), p.size, p.at};
  }
};
Atlas& The() {
  static Atlas* const atlas = new Atlas;  // never destroyed: the texture ends with the window
  return *atlas;
}
}  // namespace

const Glyphs::Entry& Glyphs::Find(const Face& face, uint32_t glyph, float pixels, float x) {
  const int shift = int((x - std::floor(x)) * 4);
  const Key key{&face, glyph, uint16_t(std::lround(pixels * 4)), uint16_t(shift)};
  auto& atlas = The();
  if (auto i = atlas.entries.find(key); i != atlas.entries.end()) return i->second;
  const Entry entry = atlas.Put(face.Draw(glyph, float(key.quarters) / 4, float(shift) / 4));
  return atlas.entries[key] = entry;
}
glm::vec2 Glyphs::White() { return The().PartOf(glm::ivec2(white / 2)); }
uint32_t Glyphs::Edition() { return The().edition; }
const std::shared_ptr<Texture>& Glyphs::Atlas() {
  auto& atlas = The();
  if (atlas.madeFor.Renew() || !atlas.texture) {
    atlas.texture = Texture::Make({side, atlas.height}, Texture::Format::Grey);
    atlas.changedFrom = 0;
    atlas.changedTo = atlas.end;
  }
  return atlas.texture;
}
void Glyphs::Upload() {
  auto& atlas = The();
  if (atlas.changedFrom >= atlas.changedTo || !Atlas()) return;
  atlas.texture->Update({0, atlas.changedFrom}, {side, atlas.changedTo - atlas.changedFrom},
                        &atlas.pixels[size_t(atlas.changedFrom) * side]);
  atlas.changedFrom = side;
  atlas.changedTo = 0;
}
}  // namespace engine
