#pragma once

// Text ids of matches.
namespace Texts {
constexpr int matchLost = 2111, pleaseWait = 2204, waitingForOthers = 2205, connecting = 2206, fightsNextRound = 2208;

// Missions, as the player's own team sees them.
constexpr int planting = 1621, planted = 1622, defusing = 1623, defused = 1624, exploded = 1625, weHaveLoot = 1626,
              redHasLoot = 1627, lootDropped = 1628, weBroughtLoot = 1629, redBroughtLoot = 1630, weEscaped = 1631,
              weDidNotEscape = 1632, weStoppedRed = 1633, redEscaped = 1634;
constexpr int plantBomb = 5772, guardAreas = 5773, escape = 5774, stopRed = 5775, stealLoot = 5776, guardLoot = 5777;
}  // namespace Texts
