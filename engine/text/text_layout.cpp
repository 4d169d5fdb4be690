/*
 * Turns a text into glyphs and lines. Set reads the tags or makes capitals, then ShapeAll splits
 * the text into runs that HarfBuzz shapes into glyphs in reading order. Fit, Fits and LargestSize
 * go through Break, which rebuilds only the lines and the visual order, so many sizes can be tried
 * on the same glyphs. Glyphs lead back to the text by their byte offset, on which directions,
 * spans, line breaks and carets all rely.
 */
#include "text_layout.h"

#include <hb.h>
#include <unicode/brkiter.h>
#include <unicode/ubidi.h>
#include <unicode/uchar.h>

#include <algorithm>
#include <limits>
#include <numeric>

#include "direction.h"
#include "engine/core/text.h"
#include "formatting.h"

namespace engine {
namespace {
constexpr float unlimited = std::numeric_limits<float>::max();
constexpr float roundingError = .001f;  // in font sizes

// Combining marks and spaces keep the face of the character before them. Otherwise marks would be misplaced.
bool KeepsFace(char32_t c) {
  return c == ' ' || u_charType(UChar32(c)) == U_NON_SPACING_MARK ||
         u_hasBinaryProperty(UChar32(c), UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}
icu::BreakIterator* LineBreaks() {
  // One iterator serves all layouts, and FindBreaks points it at another text each time, so only
  // one layout may use it at once.
  static const std::unique_ptr<icu::BreakIterator> breaks = [] {
    UErrorCode error = U_ZERO_ERROR;
    std::unique_ptr<icu::BreakIterator> created(icu::BreakIterator::createLineInstance(icu::Locale("th"), error));
    return U_SUCCESS(error) ? std::move(created) : nullptr;
  }();
  return breaks.get();
}
bool IsSpace(std::string_view text, size_t byte) {
  return byte < text.size() && (text[byte] == ' ' || text[byte] == '\n');
}

// Control characters and separators, which fonts would only draw as a box.
bool IsInvisible(std::string_view text, size_t byte) {
  text.remove_prefix(byte);
  const int8_t type = u_charType(UChar32(NextCharacter(text)));
  return type == U_CONTROL_CHAR || type == U_LINE_SEPARATOR || type == U_PARAGRAPH_SEPARATOR;
}

// Limits the marks on one letter, because more would reach into other lines.
void LimitMarks(std::vector<TextLayout::Glyph>& glyphs) {
  constexpr int maxMarks = 3;
  int marks = 0;
  std::erase_if(glyphs, [&](const TextLayout::Glyph& g) {
    // A glyph without an advance counts as a mark; any other glyph, or a line break, restarts the
    // count. Of five marks on a letter, the first three stay.
    marks = g.face && g.advance == 0 ? marks + 1 : 0;
    return marks > maxMarks;
  });
}
}  // namespace

void TextLayout::Set(std::string_view text, const Font& in, Form as) {
  if (font == &in && source == text && form == as) return;
  source = text;
  font = &in;
  form = as;
  tagged = form == Form::WithTags ? ReadTags(text) : TaggedText{std::string(text), {}};
  if (form == Form::Capitals) tagged.plain = UpperCase(text);
  // Shape multiplies all sizes by this, so it has to be set before ShapeAll.
  scale = in.scale;
  ShapeAll(in);
  breaksKnown = false;
  // Fit and Fits never ask for fewer than one line, so the next Break can't take the old lines for
  // current ones. Until then `lines` belong to the previous text.
  brokenLines = -1;
}

// ---- shaping

void TextLayout::ShapeAll(const Font& in) {
  glyphs.clear();
  ellipsis.clear();
  const std::string_view whole = tagged.plain;
  levels = DirectionLevels(whole);
  for (size_t at = 0; at < whole.size();) {
    // A run is empty only at a line break, which then gets a glyph without a face. BreakLines
    // recognises the end of a paragraph by that.
    const Run run = RunAt(at, in);
    if (run.length && run.face) Shape(whole, at, run.length, *run.face, glyphs);
    at += run.length;
    if (at < whole.size() && whole[at] == '\n') glyphs.push_back({nullptr, 0, uint32_t(at++), -1, 0, {0, 0}});
  }
  LimitMarks(glyphs);
  AssignSpans();
  pitch = lineHeight;
  for (const Glyph& g : glyphs)
    if (g.face) pitch = std::max(pitch, g.face->line);
  // The 3 is the length of the ellipsis in UTF-8. Without a face for it, `ellipsis` stays empty
  // and Cut only shortens.
  if (const Face* face = in.For(U'…')) Shape("…", 0, 3, *face, ellipsis);
}
TextLayout::Run TextLayout::RunAt(size_t byte, const Font& in) const {
  Run run;
  const std::string_view text = std::string_view(tagged.plain).substr(byte);
  while (run.length < text.size()) {
    const bool changesDirection = !levels.empty() && levels[byte + run.length] != levels[byte];
    std::string_view rest = text.substr(run.length);
    const char32_t c = NextCharacter(rest);
    if (changesDirection || c == '\n') break;
    // As long as no face is found, each character is looked up, so those without one at the start
    // of a run join the first face after them.
    if (!run.face || !KeepsFace(c)) {
      const Face* face = in.For(c);
      if (run.face && face != run.face) break;
      run.face = face;
    }
    run.length = text.size() - rest.size();
  }
  return run;
}
// Gives each glyph the colour of the tag around it.
void TextLayout::AssignSpans() {
  // One pass is enough, since the bytes of glyphs and the offsets of spans both ascend. Of several
  // spans that start before a glyph, the last one counts.
  int span = -1;
  size_t next = 0;
  for (Glyph& g : glyphs) {
    for (; next < tagged.spans.size() && tagged.spans[next].from <= g.byte; ++next)
      span = tagged.spans[next].own ? int(next) : -1;
    g.span = span;
  }
}

void TextLayout::Shape(std::string_view whole, size_t first, size_t count, const Face& face,
                       std::vector<Glyph>& to) const {
  hb_font_t* shaper = face.Shaper();
  if (!shaper) return;
  static hb_buffer_t* const buffer = hb_buffer_create();
  hb_buffer_clear_contents(buffer);
  // HarfBuzz gets the whole text with the run as a range in it, so that letters can join across
  // its ends and clusters are byte offsets in the whole text.
  hb_buffer_add_utf8(buffer, whole.data(), int(whole.size()), unsigned(first), int(count));
  // Finds the script and language; the direction it guesses is replaced below.
  hb_buffer_guess_segment_properties(buffer);
  // The ellipsis is a text of its own, so the levels, which belong to the label's text, don't
  // apply to it.
  const bool isRightToLeft = IsRightToLeft(first) && &to == &glyphs;
  hb_buffer_set_direction(buffer, isRightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
  hb_shape(shaper, buffer, nullptr, 0);
  unsigned n = 0;
  const hb_glyph_info_t* info = hb_buffer_get_glyph_infos(buffer, &n);
  const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, nullptr);
  int em = 1000;
  hb_font_get_scale(shaper, &em, nullptr);
  // From the font's units to font sizes: with scale 1 and 1000 units, an advance of 600 becomes
  // .6, which is 12 pixels at size 20.
  const float unit = scale / float(em);
  for (unsigned glyph = 0; glyph < n; ++glyph) {
    // HarfBuzz returns right-to-left runs from left to right, so reading them backwards restores
    // the reading order.
    const unsigned i = isRightToLeft ? n - 1 - glyph : glyph;
    const bool isMissing = info[i].codepoint == 0;
    if (isMissing && IsInvisible(whole, info[i].cluster)) continue;
    to.push_back({&face, info[i].codepoint, info[i].cluster, -1, float(positions[i].x_advance) * unit,
                  glm::vec2(positions[i].x_offset, positions[i].y_offset) * unit});
  }
}

// ---- lines

void TextLayout::FindBreaks() {
  breaksKnown = true;
  breakBefore.assign(glyphs.size() + 1, false);
  icu::BreakIterator* breaks = LineBreaks();
  if (!breaks) return;
  UErrorCode error = U_ZERO_ERROR;
  UText* text = utext_openUTF8(nullptr, tagged.plain.data(), int64_t(tagged.plain.size()), &error);
  breaks->setText(text, error);
  if (U_SUCCESS(error)) {
    // ICU's boundaries are ascending byte offsets here, so `g` only moves forward. A boundary
    // inside a ligature has no glyph with that byte and is dropped.
    size_t g = 0;
    for (int32_t at = breaks->first(); at != icu::BreakIterator::DONE; at = breaks->next()) {
      while (g < glyphs.size() && glyphs[g].byte < uint32_t(at)) ++g;
      if (g < glyphs.size() && glyphs[g].byte == uint32_t(at)) breakBefore[g] = true;
    }
  }
  utext_close(text);
}

float TextLayout::Width(uint32_t first, uint32_t end) const {
  // Trailing spaces take no room.
  while (end > first && IsSpace(tagged.plain, glyphs[end - 1].byte)) --end;
  float width = 0;
  for (uint32_t i = first; i < end; ++i) width += glyphs[i].advance;
  return width;
}

void TextLayout::Break(float width, int maxLines) {
  if (width == brokenWidth && maxLines == brokenLines) return;
  brokenWidth = width;
  brokenLines = maxLines;
  BreakLines(width, maxLines);
  ReorderGlyphs();
}
void TextLayout::ReorderGlyphs() {
  visualOrder.clear();
  if (levels.empty()) return;
  visualOrder.resize(glyphs.size());
  std::iota(visualOrder.begin(), visualOrder.end(), 0);
  for (const Line& line : lines) {
    std::vector<UBiDiLevel> lineLevels(line.count);
    std::vector<int32_t> order(line.count);
    // Directions are reversed within each line, so this has to follow the line breaking. Levels 0
    // 1 1 0 give the order 0 2 1 3. Glyphs outside the lines, such as cut ones, keep their own
    // index.
    for (uint32_t i = 0; i < line.count; ++i) lineLevels[i] = levels[glyphs[line.first + i].byte];
    ubidi_reorderVisual(lineLevels.data(), int32_t(line.count), order.data());
    for (uint32_t i = 0; i < line.count; ++i) visualOrder[line.first + i] = line.first + uint32_t(order[i]);
  }
}
void TextLayout::BreakLines(float width, int maxLines) {
  lines.clear();
  const uint32_t glyphCount = uint32_t(glyphs.size());
  // The <= gives an empty text one line, and a text that ends in a line break an empty last one.
  for (uint32_t first = 0; first <= glyphCount;) {
    uint32_t paragraphEnd = first;
    while (paragraphEnd < glyphCount && glyphs[paragraphEnd].face) ++paragraphEnd;
    const bool isLast = int(lines.size()) + 1 >= maxLines;
    const uint32_t end = isLast ? paragraphEnd : EndOfLine(first, paragraphEnd, width);
    Line& line = lines.emplace_back(Line{first, end - first, Width(first, end), false});
    // The last line has taken the whole rest of its paragraph. It also gets an ellipsis if it fits
    // but more paragraphs follow.
    if (isLast && (end < glyphCount || line.width > width + roundingError)) Cut(line, width);
    if (isLast || end == glyphCount) return;
    first = end == paragraphEnd ? end + 1 : end;  // skips the explicit line break
  }
}
// Returns where the line that starts at `first` has to end: at the last possible break before it would be too wide.
uint32_t TextLayout::EndOfLine(uint32_t first, uint32_t paragraphEnd, float width) {
  if (Width(first, paragraphEnd) <= width) return paragraphEnd;
  // Breaks don't depend on the width, so they are found once per text, and only when a paragraph
  // is too wide.
  if (!breaksKnown) FindBreaks();
  float used = 0;
  uint32_t lastBreak = first;
  for (uint32_t i = first; i < paragraphEnd; ++i) {
    if (i > first && breakBefore[i]) lastBreak = i;
    used += glyphs[i].advance;
    // A space may stick out, but its advance still counts for the next letter. With advances of 1
    // and a width of 5, "abcd efgh" is too wide at the "e" and breaks before it.
    const bool isTooWide = used > width + roundingError && !IsSpace(tagged.plain, glyphs[i].byte);
    if (!isTooWide) continue;
    // At least one glyph stays on the line, so that BreakLines advances even in a very narrow box.
    // The loop below then moves the end back to the start of a cluster.
    uint32_t end = lastBreak > first ? lastBreak : std::max(i, first + 1);  // splits a word longer than the line
    while (end > first + 1 && end < paragraphEnd && ContinuesCluster(end)) --end;
    return end;
  }
  return paragraphEnd;
}

// Shortens a line until an ellipsis fits behind it.
void TextLayout::Cut(Line& line, float width) {
  float ellipsisWidth = 0;
  for (const Glyph& g : ellipsis) ellipsisWidth += g.advance;
  // Negative if the ellipsis alone is too wide; then no glyph stays in front of it.
  const float available = width - ellipsisWidth;
  float used = 0;
  uint32_t count = 0;
  while (count < line.count && used + glyphs[line.first + count].advance <= available)
    used += glyphs[line.first + count++].advance;
  while (count && count < line.count && ContinuesCluster(line.first + count)) --count;
  while (count && IsSpace(tagged.plain, glyphs[line.first + count - 1].byte)) --count;
  line.cut = true;
  line.count = count;
  line.width = Width(line.first, line.first + count) + ellipsisWidth;
}

constexpr float tolerance = .5f;  // by which a line may exceed the width of its box

void TextLayout::Fit(glm::vec2 box, float fontSize, bool wrap, bool cut) {
  const float width = box.x > 0 && (wrap || cut) ? (box.x + (wrap ? 0 : tolerance)) / fontSize : unlimited;
  int maxLines = std::numeric_limits<int>::max();
  // The first line takes lineHeight, each further one the pitch. At size 10, scale 1 and pitch
  // 1.2, a height of 36 gives 2.4 / 1.2 + 1.02, so 3 lines; the extra .02 absorbs rounding.
  if (cut && box.y > 0) maxLines = std::max(1, int((box.y / fontSize - lineHeight * scale) / (pitch * scale) + 1.02f));
  if (!wrap && cut) maxLines = 1;
  Break(width, maxLines);
}
bool TextLayout::Fits(glm::vec2 box, float fontSize, bool wrap) {
  // Has no line limit, so that Size measures the whole text and not a cut one.
  Break(wrap && box.x > 0 ? box.x / fontSize : unlimited, std::numeric_limits<int>::max());
  const glm::vec2 size = Size(fontSize);
  return (box.x <= 0 || size.x <= box.x + tolerance) && (box.y <= 0 || size.y <= box.y + tolerance);
}
int TextLayout::LargestSize(glm::vec2 box, int minSize, int maxSize, bool wrap) {
  while (minSize < maxSize) {
    // Rounds up, because with 10 and 11 a middle of 10 that fits would repeat forever. The result
    // is minSize even if that doesn't fit, and the lines are those of the last size tried, so call
    // Fit afterwards.
    const int middle = (minSize + maxSize + 1) / 2;
    if (Fits(box, float(middle), wrap)) minSize = middle;
    else maxSize = middle - 1;
  }
  return minSize;
}
glm::vec2 TextLayout::Size(float fontSize) const {
  float width = 0;
  for (const Line& l : lines) width = std::max(width, l.width);
  return glm::vec2(width, scale * (lineHeight + pitch * float(std::max<size_t>(lines.size(), 1) - 1))) * fontSize;
}

// ---- carets

float TextLayout::XOf(size_t byte) const {
  // In font sizes, like x in ByteAt. Unlike in Width, trailing spaces count, so the caret moves
  // behind them.
  float x = 0;
  for (const Glyph& g : glyphs)
    if (g.byte < byte) x += g.advance;
  return x;
}
size_t TextLayout::ByteAt(float x) const {
  for (size_t i = 0; i < glyphs.size();) {
    // Glyphs with the same byte act as one. With widths of .6, an x of .4 is past the first middle
    // at .3, so the caret goes before the second.
    size_t next = i;
    float width = 0;
    while (next < glyphs.size() && glyphs[next].byte == glyphs[i].byte) width += glyphs[next++].advance;
    if (x < width / 2) return glyphs[i].byte;
    x -= width;
    i = next;
  }
  return tagged.plain.size();
}
}  // namespace engine
