#include "tests/messages/sample.h"

#include <fmt/ranges.h>

std::vector<uint8_t> Bytes(std::string_view written) {
  std::vector<uint8_t> bytes;
  for (size_t at = 0; at < written.size();) {
    if (written[at] == '\'') {
      size_t end = written.find('\'', at + 1);
      bytes.insert(bytes.end(), written.begin() + at + 1, written.begin() + end);
      at = end + 1;
    } else if (written[at] == '*') {
      size_t digits = 0;
      int times = std::stoi(std::string(written.substr(at + 1)), &digits);
      bytes.insert(bytes.end(), times - 1, bytes.back());
      at += 1 + digits;
    } else if (written[at] == ' ') {
      ++at;
    } else {
      bytes.push_back(std::stoi(std::string(written.substr(at, 2)), nullptr, 16));
      at += 2;
    }
  }
  return bytes;
}

std::string Hex(const std::vector<uint8_t>& bytes) { return fmt::format("{:02X}", fmt::join(bytes, " ")); }
