#include "tests/game_messages/sample.h"

#include <fmt/ranges.h>

std::vector<uint8_t> Bytes(std::string_view written) {
  std::vector<uint8_t> bytes;
  while (!written.empty()) {
    size_t used = 1;
    if (written[0] == '\'') {
      std::string_view text = written.substr(1, written.find('\'', 1) - 1);
      bytes.insert(bytes.end(), text.begin(), text.end());
      used = text.size() + 2;
    } else if (written[0] != ' ') {
      bytes.push_back(std::stoi(std::string(written.substr(0, 2)), nullptr, 16));
      used = 2;
    }
    written.remove_prefix(used);
  }
  return bytes;
}

std::string Hex(const std::vector<uint8_t>& bytes) { return fmt::format("{:02X}", fmt::join(bytes, " ")); }
