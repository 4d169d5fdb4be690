#pragma once

// Text ids of the reasons why a weapon can't be taken.
namespace Texts {
constexpr int wornOut = 1436, repairFirst = 1437, inOtherSet = 1430, notForSnipers = 3323;
}  // namespace Texts
