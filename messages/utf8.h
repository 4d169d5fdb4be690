#pragma once
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

// Replaces invalid UTF-8 in text from outside with the replacement character, before it reaches fonts, maps or logs.
std::string ValidUtf8(std::string_view text);

// Most texts are plain ASCII, so this checks eight bytes at a time.
inline bool IsAscii(std::string_view text) {
  uint64_t seen = 0, block;
  if (text.size() >= 8) {
    for (size_t at = 0; at + 8 < text.size(); at += 8) {
      std::memcpy(&block, text.data() + at, 8);
      seen |= block;
    }
    std::memcpy(&block, text.data() + text.size() - 8, 8);  // may overlap the previous block
    seen |= block;
  } else {
    for (char letter : text) seen |= uint8_t(letter);
  }
  return (seen & 0x8080808080808080) == 0;
}
