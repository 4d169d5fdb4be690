#include "messages/utf8.h"

#include <cstddef>
#include <cstdint>

namespace {
// Length of the UTF-8 character at the start of the text; 0 if it is invalid (truncated, overlong, half a surrogate
// pair, or too large).
size_t CharacterLength(std::string_view text) {
  auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0; };
  uint8_t first = byte(0);
  if (first < 0x80) return 1;
  size_t length = first >= 0xC2 && first <= 0xDF   ? 2
                  : first >= 0xE0 && first <= 0xEF ? 3
                  : first >= 0xF0 && first <= 0xF4 ? 4
                                                   : 0;
  for (size_t i = 1; i < length; ++i)
    if ((byte(i) & 0xC0) != 0x80) return 0;
  bool overlong = (first == 0xE0 && byte(1) < 0xA0) || (first == 0xF0 && byte(1) < 0x90);
  bool outside = (first == 0xED && byte(1) >= 0xA0) || (first == 0xF4 && byte(1) >= 0x90);
  return overlong || outside ? 0 : length;
}

size_t ValidLength(std::string_view text) {
  size_t at = 0;
  while (at < text.size()) {
    size_t length = CharacterLength(text.substr(at));
    if (length == 0) break;
    at += length;
  }
  return at;
}
}  // namespace

std::string ValidUtf8(std::string_view text) {
  std::string valid;
  while (true) {
    size_t good = ValidLength(text);
    valid += text.substr(0, good);
    if (good == text.size()) return valid;
    valid += "\uFFFD";
    text.remove_prefix(good + 1);
  }
}
