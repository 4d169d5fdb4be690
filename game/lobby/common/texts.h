#pragma once

// Text ids of the home screen and the lobby bar.
namespace Texts {
constexpr int back = 22, lobby = 1762, leaveRoom = 1763, level = 5106, supplyKey = 2324, gameWillClose = 2022;

// Ranks: five with their own names, then names with five grades each.
constexpr int firstRank = 51, firstGradedRank = 56, lastRank = 69, firstGrade = 2300;
}  // namespace Texts
