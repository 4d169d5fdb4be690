/*
 * Reads the table of fonts on first use and answers all lookups from it. Faces are shared between
 * the fonts and scripts that name them, so each is opened only once. A character goes to the first
 * of the font's own faces that has it, then to the faces registered for its scripts.
 */
#include "font.h"

#include <unicode/uchar.h>
#include <unicode/uscript.h>

#include <map>

#include "engine/assets/markup.h"
#include "engine/core/text.h"

namespace engine {
namespace {
struct Fonts : std::map<std::string, Asset<Font>, std::less<>> {
  std::map<int32_t, std::shared_ptr<Face>> byScript;
};

// If several faces claim a script, the last one in the table gets it.
void ReadScripts(const Element& e, const std::shared_ptr<Face>& face, Fonts& to) {
  for (std::string_view codes = e.Text("scripts"); !codes.empty();) {
    const std::string code(Trim(NextPart(codes, ",")));
    const int32_t script = u_getPropertyValueEnum(UCHAR_SCRIPT, code.c_str());
    if (script == UCHAR_INVALID_CODE) e.Complain("unknown script: " + code);
    else to.byScript[script] = face;
  }
}
void Read(const Element& table, Fonts& to) {
  std::map<std::string, std::shared_ptr<Face>, std::less<>> faces;
  // A single pass, so a face must stand above the fonts that use it. Any element not called Face
  // is read as a font.
  for (const Element& e : table.children) {
    const std::string name(e.Text("name"));
    if (e.name == "Face") {
      faces[name] =
          std::make_shared<Face>(std::string(e.Text("file")), std::string(e.Text("package")), e.Number("line", 1.2f));
      ReadScripts(e, faces[name], to);
      continue;
    }
    auto font = std::make_shared<Font>();
    font->name = name;
    font->scale = e.Number("scale", 1);
    for (std::string_view names = e.Text("faces"); !names.empty();) {
      const std::string_view one = Trim(NextPart(names, ","));
      auto face = faces.find(one);
      if (face == faces.end()) e.Complain("unknown face: " + std::string(one));
      else font->faces.push_back(face->second);
    }
    // Keys are in lower case, and Find converts its argument too, so the case of a name doesn't
    // matter.
    if (font->faces.empty()) e.Complain("a font needs a face");
    else to[LowerCase(name)] = font;
  }
}
const Fonts& Table() {
  static const Fonts all = [] {
    Fonts fonts;
    auto file = Content::Read("Font/fonts", {".xml"});
    if (!file) ContentErrors::Add("Font/fonts", 0, "the table of fonts is missing");
    else try {
        Read(Markup::Read(*file), fonts);
      } catch (const BadContent& e) {
        // Fonts that were read before the error stay in the table.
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
const Face* Font::For(char32_t character) const {
  for (auto& face : faces)
    if (face->Has(character)) return face.get();
  // Spaces and control characters are not graphic, so they never search the fallback faces.
  if (u_isgraph(UChar32(character)))
    for (auto& [script, face] : Table().byScript)
      if (uscript_hasScript(UChar32(character), UScriptCode(script)) && face->Has(character)) return face.get();
  // No face has the character, so the preferred one stands in. Null only if the font has no faces.
  return faces.empty() ? nullptr : faces[0].get();
}
std::vector<Asset<Font>> Font::All() {
  std::vector<Asset<Font>> all;
  for (auto& [name, font] : Table()) all.push_back(font);
  return all;
}
}  // namespace engine
