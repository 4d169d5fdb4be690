/*
 * Finds the bidirectional level of each byte of a UTF-8 text. ICU works on UTF-16, so the text is
 * converted while the byte offset of each unit is kept, and the levels are then spread back over
 * the bytes. Text without a right-to-left character skips all of this.
 */
#include "direction.h"

#include <unicode/ubidi.h>
#include <unicode/uchar.h>
#include <unicode/utf16.h>

#include <algorithm>
#include <memory>
#include <string>

#include "engine/core/text.h"

namespace engine {
namespace {
bool IsRightToLeft(char32_t c) {
  const UCharDirection direction = u_charDirection(UChar32(c));
  return direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC;
}
bool HasRightToLeft(std::string_view text) {
  while (!text.empty())
    if (IsRightToLeft(NextCharacter(text))) return true;
  return false;
}
bool OverridesDirection(char32_t c) { return (c >= 0x202a && c <= 0x202e) || (c >= 0x2066 && c <= 0x2069); }
constexpr char32_t zeroWidthSpace = 0x200b;

void AppendUtf16(char32_t c, std::u16string& to) {
  if (U_IS_BMP(c)) to += char16_t(c);
  else to += {char16_t(U16_LEAD(c)), char16_t(U16_TRAIL(c))};
}
}  // namespace

std::vector<uint8_t> DirectionLevels(std::string_view text) {
  if (!HasRightToLeft(text)) return {};
  std::u16string units;
  std::vector<size_t> bytes;  // offset of each unit's character in the text
  for (std::string_view rest = text; !rest.empty();) {
    const size_t at = text.size() - rest.size();
    const char32_t c = NextCharacter(rest);
    // Replaced instead of dropped, so that the bytes of this character still have a unit of their
    // own.
    AppendUtf16(OverridesDirection(c) ? zeroWidthSpace : c, units);
    // A surrogate pair adds two units, and both get the same offset.
    bytes.resize(units.size(), at);
  }
  UErrorCode error = U_ZERO_ERROR;
  const std::unique_ptr<UBiDi, decltype(&ubidi_close)> runs(ubidi_open(), ubidi_close);
  // The first character with a strong direction sets that of the paragraph.
  ubidi_setPara(runs.get(), units.data(), int32_t(units.size()), UBIDI_DEFAULT_LTR, nullptr, &error);
  const UBiDiLevel* levels = ubidi_getLevels(runs.get(), &error);
  if (U_FAILURE(error) || !levels) return {};
  std::vector<uint8_t> levelOfByte(text.size());
  for (size_t i = 0; i < units.size(); ++i) {
    // For the first half of a pair this range is empty, and the second half fills the character's
    // bytes.
    const size_t end = i + 1 < units.size() ? bytes[i + 1] : text.size();
    std::fill(levelOfByte.begin() + long(bytes[i]), levelOfByte.begin() + long(end), levels[i]);
  }
  return levelOfByte;
}
}  // namespace engine
