/*
 * Opens a font file once for two libraries: FreeType finds and draws glyphs, HarfBuzz shapes text.
 * Has, Shaper and Draw all go through Open, which does its work on the first call and afterwards
 * only reports the outcome.
 */
#include "face.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ot.h>
#include <hb.h>

#include <cmath>
#include <filesystem>

#include "engine/assets/content.h"
#include "engine/core/log.h"
#include "engine/platform/platform.h"

namespace engine {
namespace {
FT_Library Library() {
  static const FT_Library library = [] {
    FT_Library l = nullptr;
    if (FT_Init_FreeType(&l)) Log::Line("no text: FreeType can't be initialised");
    return l;
  }();
  return library;
}
namespace fs = std::filesystem;
// The game's own folder wins. For the other one, the leading slash makes ".." stop at the root:
// "../a.ttf" becomes "/a.ttf", then "a.ttf".
fs::path Locate(const std::string& file) {  // never outside of these two folders
  const fs::path own = fs::path(Content::Folder()) / "Font" / fs::path(file).filename();
  return fs::exists(own) ? own
                         : fs::path(Platform::FontFolder()) / fs::path("/" + file).lexically_normal().relative_path();
}
}  // namespace

Face::~Face() {
  if (shaper) hb_font_destroy(shaper);
  if (face) FT_Done_Face(face);
}

bool Face::Open() const {
  if (tried) return face;
  // Set before the attempt, so that a missing font is logged once and not for each character.
  tried = true;
  const std::string path = Locate(file).string();
  if (!Library() || FT_New_Face(Library(), path.c_str(), 0, &face)) {
    face = nullptr;
    Log::Line("{}: {}", path, fs::exists(path) ? "not a font" : "this font is missing: install the package " + package);
    return false;
  }
  hb_blob_t* blob = hb_blob_create_from_file(path.c_str());
  hb_face_t* hbFace = hb_face_create(blob, 0);
  shaper = hb_font_create(hbFace);
  hb_ot_font_set_funcs(shaper);
  // The font keeps its own references to the face and the blob, so these can be released here.
  hb_face_destroy(hbFace);
  hb_blob_destroy(blob);
  return true;
}
bool Face::Has(char32_t c) const { return Open() && FT_Get_Char_Index(face, c); }
hb_font_t* Face::Shaper() const { return Open() ? shaper : nullptr; }

Face::Picture Face::Draw(uint32_t glyph, float pixels, float shift) const {
  Picture out;
  // At 72 dpi a point is a pixel, and FreeType counts in 64ths: 12.5 pixels become 800. On failure
  // the picture stays empty.
  if (!Open() || FT_Set_Char_Size(face, 0, FT_F26Dot6(std::lround(pixels * 64)), 72, 72)) return out;
  if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return out;
  if (face->glyph->format == FT_GLYPH_FORMAT_OUTLINE)
    FT_Outline_Translate(&face->glyph->outline, FT_Pos(std::lround(shift * 64)), 0);
  if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) return out;
  const FT_Bitmap& b = face->glyph->bitmap;
  out.size = {b.width, b.rows};
  out.at = {face->glyph->bitmap_left, face->glyph->bitmap_top};
  out.coverage.resize(size_t(b.width) * b.rows);
  // Copied row by row, because the pitch of a bitmap can differ from its width.
  for (unsigned y = 0; y < b.rows; ++y)
    std::copy_n(b.buffer + long(y) * b.pitch, b.width, out.coverage.data() + size_t(y) * b.width);
  return out;
}
}  // namespace engine
