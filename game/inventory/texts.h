#pragma once
#include "game/data/texts.h"

namespace Texts {
// Arming.
constexpr int wornOut = 1436, repairFirst = 1437, inOtherSet = 1430, notForSnipers = 3323;

// Lists.
constexpr int lastDay = 1449, daysLeft = 1425;
}  // namespace Texts
