#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

namespace engine {

// Returns the bidirectional level of each byte: odd levels run from right to left, like Arabic and Hebrew, and higher
// ones are embedded in lower ones. Empty if all of it runs from left to right. Ignores characters that override
// directions.
std::vector<uint8_t> DirectionLevels(std::string_view text);

}  // namespace engine
