#include "font.h"

#include <map>

#include "engine/assets/markup.h"
#include "engine/core/text.h"

namespace engine {
namespace {
using Fonts = std::map<std::string, Asset<Font>, std::less<>>;

void Read(const Element& table, Fonts& to) {
  std::map<std::string, std::shared_ptr<Face>, std::less<>> faces;
  for (const Element& e : table.children) {
    const std::string name(e.Text("name"));
    if (e.name == "Face") {
      faces[name] =
          std::make_shared<Face>(std::string(e.Text("file")), std::string(e.Text("package")), e.Number("line", 1.2f));
      continue;
    }
    auto font = std::make_shared<Font>();
    font->name = name;
    font->scale = e.Number("scale", 1);
    for (std::string_view names = e.Text("faces"); !names.empty();) {
      const std::string_view one = Trim(NextPart(names, ","));
      auto face = faces.find(one);
      if (face == faces.end()) e.Complain("there is no such face: " + std::string(one));
      else font->faces.push_back(face->second);
    }
    if (font->faces.empty()) e.Complain("a font needs a face");
    else to[LowerCase(name)] = font;
  }
}
const Fonts& Table() {
  static const Fonts all = [] {
    Fonts fonts;
    auto file = Content::Read("Font/fonts", {".xml"});
    if (!file) ContentErrors::Add("Font/fonts", 0, "there is no table of fonts");
    else try {
        Read(Markup::Read(*file), fonts);
      } catch (const BadContent& e) {
        ContentErrors::Add(*file, e);
      }
    return fonts;
  }();
  return all;
}
}  // namespace

Asset<Font> Font::Find(std::string_view name) {
  auto i = Table().find(LowerCase(name));
  return i == Table().end() ? nullptr : i->second;
}
const Asset<Font>& Font::Plain() {
  static const Asset<Font> plain = [] {
    Asset<Font> font = Find("Arial.ttf");
    return font ? font : std::make_shared<Font>();  // draws nothing
  }();
  return plain;
}
std::vector<Asset<Font>> Font::All() {
  std::vector<Asset<Font>> all;
  for (auto& [name, font] : Table()) all.push_back(font);
  return all;
}
}  // namespace engine
