#pragma once
#include <glm/glm.hpp>

#include "font.h"
#include "tags.h"

namespace engine {

// A text, shaped once and then broken into lines for a box. Internal sizes are relative to the font size, so that it
// can be measured and fitted without shaping it again.
class TextLayout {
 public:
  struct Glyph {
    const Face* face;
    uint32_t id;
    uint32_t byte;  // offset of its first character in `Plain`
    int span;       // -1 = the label's colour
    float advance;
    glm::vec2 offset;
  };
  struct Line {
    uint32_t first = 0, count = 0;
    float width = 0;
    bool cut = false;  // ends in "..."
  };

  enum class Form { AsWritten, Capitals, WithTags };
  void Set(std::string_view text, const Font& font, Form form = Form::AsWritten);
  const std::string& Plain() const { return tagged.plain; }
  const Colour& ColourOf(int span) const { return tagged.spans[size_t(span)].colour; }

  // Breaks the text into lines for a box; 0 = no limit. With `cut`, text that doesn't fit ends in "...", and without
  // `wrap` only the first line remains.
  void Fit(glm::vec2 box, float fontSize, bool wrap = true, bool cut = true);
  bool Fits(glm::vec2 box, float fontSize, bool wrap = true);  // the lines stay broken for that size
  int LargestSize(glm::vec2 box, int minSize, int maxSize, bool wrap = true);
  glm::vec2 Size(float fontSize) const;  // of the current lines

  const std::vector<Glyph>& Glyphs() const { return glyphs; }  // in reading order
  // The glyph at a visual position, from left to right.
  const Glyph& Drawn(uint32_t i) const { return glyphs[visualOrder.empty() ? i : visualOrder[i]]; }
  const std::vector<Line>& Lines() const { return lines; }
  const std::vector<Glyph>& Ellipsis() const { return ellipsis; }
  float LinePitch() const { return pitch; }
  float Scale() const { return scale; }  // of the font; all sizes include it

  float XOf(size_t byte) const;                               // of the caret before that byte; single line only
  size_t ByteAt(float x) const;                               // the caret position nearest to x
  static constexpr float lineHeight = 1.2f, baseline = .94f;  // from the line's top

 private:
  // Part of the text that can be shaped at once: with one face, in one direction, and without line breaks.
  struct Run {
    const Face* face = nullptr;
    size_t length = 0;  // in bytes
  };
  void ShapeAll(const Font& font);
  Run RunAt(size_t byte, const Font& font) const;
  void Shape(std::string_view whole, size_t first, size_t count, const Face& face, std::vector<Glyph>& to) const;
  void AssignSpans();
  bool IsRightToLeft(size_t byte) const { return byte < levels.size() && levels[byte] % 2; }
  // Ligatures and letters with marks have several glyphs with the same byte, which stay together.
  bool ContinuesCluster(uint32_t glyph) const { return glyphs[glyph].byte == glyphs[glyph - 1].byte; }

  void Break(float width, int maxLines);
  void BreakLines(float width, int maxLines);
  uint32_t EndOfLine(uint32_t first, uint32_t paragraphEnd, float width);
  void FindBreaks();
  void ReorderGlyphs();
  float Width(uint32_t first, uint32_t end) const;
  void Cut(Line& line, float width);

  TaggedText tagged;
  std::string source;
  const Font* font = nullptr;
  Form form = Form::AsWritten;
  bool breaksKnown = false;
  std::vector<Glyph> glyphs, ellipsis;
  std::vector<bool> breakBefore;  // by glyph
  std::vector<Line> lines;
  std::vector<uint8_t> levels;        // by byte, see DirectionLevels
  std::vector<uint32_t> visualOrder;  // glyphs from left to right; empty = reading order
  float pitch = lineHeight, scale = 1;
  float brokenWidth = -1;
  int brokenLines = -1;
};

}  // namespace engine
