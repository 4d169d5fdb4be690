#pragma once
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

// Text from outside: what is no UTF-8 becomes the replacement character, before it can reach fonts, maps or logs.
std::string ValidUtf8(std::string_view text);

// Most texts have nothing but plain letters; they are told eight at a time.
inline bool IsAscii(std::string_view text) {
  uint64_t seen = 0;
  for (; text.size() >= 8; text.remove_prefix(8)) {
    uint64_t eight;
    std::memcpy(&eight, text.data(), 8);
    seen |= eight;
  }
  for (char letter : text) seen |= static_cast<uint8_t>(letter);
  return (seen & 0x8080808080808080) == 0;
}
