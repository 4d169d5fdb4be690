#pragma once
#include "engine/assets/asset.h"
#include "face.h"

namespace engine {

// A font as screens ask for it by name; content/Font/fonts.xml says what draws it.
struct Font {
  static constexpr Content::Endings endings = {};  // no file of its own

  std::string name;
  std::vector<std::shared_ptr<Face>> faces;  // the first that has a character draws it
  float scale = 1;

  static Asset<Font> Find(std::string_view name);  // none when there is none of the name
  static const Asset<Font>& Plain();               // for labels that name none
  static std::vector<Asset<Font>> All();

  const Face* For(char32_t character) const;  // one of its own, or that for the character's script
};
template <>
inline Asset<Font> AssetCache::Load<Font>(std::string_view name) {
  return Font::Find(name);
}

}  // namespace engine
