#pragma once
#include <string>

// For how long one has it stands below what it is: "Storm Coat", "(7 Days)".
inline std::string InTwoLines(std::string gift) {
  if (const size_t days = gift.find(" ("); days != gift.npos) gift[days] = '\n';
  return gift;
}
