#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

namespace engine {

// Arabic and Hebrew are written from the right. The level of each byte: odd ones run to the left, higher ones lie
// within lower ones. Empty when all runs to the right. Marks that would turn other letters round count for nothing.
std::vector<uint8_t> DirectionLevels(std::string_view text);

}  // namespace engine
