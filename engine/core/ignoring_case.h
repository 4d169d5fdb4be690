#pragma once
#include <algorithm>
#include <cctype>
#include <string_view>

namespace engine {

// Comparator for maps with case-insensitive keys.
struct IgnoringCase {
  using is_transparent = void;
  bool operator()(std::string_view a, std::string_view b) const {
    return std::lexicographical_compare(a.begin(), a.end(), b.begin(), b.end(), [](unsigned char x, unsigned char y) {
      return std::tolower(x) < std::tolower(y);
    });
  }
};

}  // namespace engine
