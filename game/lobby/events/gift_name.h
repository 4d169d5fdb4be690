#pragma once
#include "game/common/data/text_formats.h"

// Puts the duration on a line of its own: "Storm Coat", "(7 Days)".
inline std::string InTwoLines(std::string gift) {
  if (const size_t days = gift.find(" ("); days != gift.npos) gift[days] = '\n';
  return GroupDigits(gift);
}
