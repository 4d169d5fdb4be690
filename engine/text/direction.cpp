#include "direction.h"

#include <unicode/ubidi.h>
#include <unicode/uchar.h>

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
}  // namespace

std::vector<uint8_t> DirectionLevels(std::string_view text) {
  if (!HasRightToLeft(text)) return {};
  std::u16string units;
  std::vector<size_t> bytes;  // start of each unit in the text
  for (std::string_view rest = text; !rest.empty();) {
    const size_t at = text.size() - rest.size();
    char32_t c = NextCharacter(rest);
    if (OverridesDirection(c)) c = 0x200b;
    if (c >= 0x10000) units += char16_t(0xd7c0 + (c >> 10));
    units += char16_t(c >= 0x10000 ? 0xdc00 + (c & 0x3ff) : c);
    bytes.resize(units.size(), at);
  }
  UErrorCode error = U_ZERO_ERROR;
  const std::unique_ptr<UBiDi, decltype(&ubidi_close)> runs(ubidi_open(), ubidi_close);
  ubidi_setPara(runs.get(), units.data(), int32_t(units.size()), UBIDI_DEFAULT_LTR, nullptr, &error);
  const UBiDiLevel* levels = ubidi_getLevels(runs.get(), &error);
  if (U_FAILURE(error) || !levels) return {};
  std::vector<uint8_t> all(text.size());
  for (size_t i = 0; i < units.size(); ++i)
    std::fill(all.begin() + long(bytes[i]), i + 1 < units.size() ? all.begin() + long(bytes[i + 1]) : all.end(),
              levels[i]);
  return all;
}
}  // namespace engine
