#pragma once

namespace Texts {
constexpr int weaponSet = 5445;  // followed by its letter

// Reasons why a weapon can't be taken.
constexpr int wornOut = 1436, repairFirst = 1437, inOtherSet = 1430, notForSnipers = 3323;
}  // namespace Texts
