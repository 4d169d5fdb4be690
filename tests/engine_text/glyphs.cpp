/*
 * Checks that a glyph is already drawn in the atlas that was current when it was requested, even
 * if a larger atlas then replaces it. Textures here keep their bytes in memory, so the test can
 * hold on to the old atlas and search the glyph's rectangle for a pixel that isn't zero.
 */
#include "engine/text/glyphs.h"

#include <gtest/gtest.h>

#include <cstring>

#include "engine/render/gl/graphics.h"
#include "engine/text/text_layout.h"

using namespace engine;

namespace {
struct ReadableTexture : Texture {
  std::vector<uint8_t> pixels;
  explicit ReadableTexture(glm::ivec2 size) : Texture(size), pixels(size_t(size.x) * size_t(size.y)) {}
  void Update(glm::ivec2 at, glm::ivec2 area, const void* from) override {  // whole rows, as glyphs are uploaded
    // One block is copied from the start of row at.y, which is correct only if area.x is the full
    // width of the texture.
    std::memcpy(&pixels[size_t(at.y) * size_t(size.x)], from, size_t(area.x) * size_t(area.y));
  }
  bool Shows(const Glyphs::Entry& glyph) const {
    // Entries hold fractions of the texture's size, so .25 in a texture 1024 wide is column 256.
    const glm::ivec2 from = glyph.from * glm::vec2(size), to = glyph.to * glm::vec2(size);
    for (int y = from.y; y < to.y; ++y)
      for (int x = from.x; x < to.x; ++x)
        if (pixels[size_t(y) * size_t(size.x) + size_t(x)]) return true;
    return false;
  }
};
struct ReadableGraphics : Graphics {
  std::shared_ptr<Texture> MakeTexture(glm::ivec2 size, Texture::Format, const void*) override {
    return std::make_shared<ReadableTexture>(size);
  }
};
}  // namespace

TEST(Glyphs, AreCompleteInTheTextureThatALargerOneReplaces) {
  Content::Open(CONTENT_FOLDER);
  Graphics::Use(std::make_unique<ReadableGraphics>());
  TextLayout text;
  text.Set("A", *AssetCache::Load<Font>("font/oswald-bold"));
  const TextLayout::Glyph& letter = text.Glyphs()[0];
  for (float size : {300.f, 301.f}) {  // the second one is drawn just before the texture is replaced
    const Glyphs::Entry drawn = Glyphs::Find(*letter.face, letter.id, size, 0);
    const std::shared_ptr<Texture> used = Glyphs::Atlas();
    // Each new size needs another drawing, which fills the atlas until a different one is current.
    for (float other = 200; Glyphs::Atlas() == used; ++other) Glyphs::Find(*letter.face, letter.id, other, 0);
    EXPECT_TRUE(static_cast<ReadableTexture&>(*used).Shows(drawn)) << size;
  }
  Graphics::Use(nullptr);
}
