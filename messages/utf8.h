#pragma once
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

// Text from outside: what is no UTF-8 becomes the replacement character, before it can reach fonts, maps or logs.
std::string ValidUtf8(std::string_view text);

// Most texts have nothing but plain letters; they are told eight at a time.
inline bool IsAscii(std::string_view text) {
  uint64_t seen = 0, eight;
  if (text.size() >= 8) {
    for (size_t at = 0; at + 8 < text.size(); at += 8) {
      std::memcpy(&eight, text.data() + at, 8);
      seen |= eight;
    }
    std::memcpy(&eight, text.data() + text.size() - 8, 8);  // some of them again
    seen |= eight;
  } else {
    for (char letter : text) seen |= uint8_t(letter);
  }
  return (seen & 0x8080808080808080) == 0;
}
