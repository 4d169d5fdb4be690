#pragma once
#include "engine/assets/asset.h"
#include "face.h"

namespace engine {

// A font that screens refer to by name; content/Font/fonts.xml defines its faces.
struct Font {
  static constexpr Content::Endings endings = {};  // no file of its own

  std::string name;
  std::vector<std::shared_ptr<Face>> faces;  // in order of preference for each character
  float scale = 1;

  static Asset<Font> Find(std::string_view name);  // null if there is none of that name
  static const Asset<Font>& Plain();               // for labels that don't name one
  static std::vector<Asset<Font>> All();

  const Face* For(char32_t character) const;  // one of its own faces, or the fallback for the character's script
};
template <>
inline Asset<Font> AssetCache::Load<Font>(std::string_view name) {
  return Font::Find(name);
}

}  // namespace engine
