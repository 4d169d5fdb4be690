#pragma once

namespace Texts {
constexpr int notInThisMode = 5428, equipWeapon = 5444;  // shown in a slot of a weapon set

// Repair.
constexpr int repair = 1413, coupons = 1416, isWhole = 1417, repaired = 1418, notNow = 1419, noSpForRepair = 1438,
              repairFailed = 1439, noCashForRepair = 1440, allWhole = 1441, weapons = 5400;

// Selling and dismantling.
constexpr int cannotSell = 1421, sell = 1423, sold = 1424, wornNotSold = 1427, notForSale = 1443, notSold = 2910,
              dismantle = 1407, permanentName = 1409, youGet = 1410, notGivenBack = 5455, saleBrings = 5460,
              corePart = 1411, normalPart = 1412, wornNotDismantled = 1426, lastMain = 5459, notSoldAgain = 1162;

// Using items.
constexpr int useItem = 1432, used = 1433, notUsed = 1434, notHere = 1435, nameColour = 2600, nameColourChanged = 2602,
              nicknameChanged = 2605, received = 1446;

constexpr int rewardAdded = 1445;
}  // namespace Texts
