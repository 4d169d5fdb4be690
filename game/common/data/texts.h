#pragma once

// Text ids that several features use; the texts are in content/CSV/Language.csv. Each feature keeps its own ids in its
// folder, so that adding one doesn't recompile everything. Those of message boxes are in game/common/ui/texts.h.
namespace Texts {
constexpr int clan = 1500, channel = 1916, changeNickname = 2603, loading = 1973, offline = 1557, cash = 1146,
              close = 5902, day = 5918, days = 1139, lastDay = 1449, purchaseComplete = 1180;
constexpr int shop = 2014, purchase = 12, bought = 1166, notBought = 1167, mayStillCome = 1183, package = 1147;
constexpr int firstTip = 5041, lastTip = 5046;  // tips on loading screens
constexpr int connectionLost = 2045, filesDamaged = 3503, noFreeSlot = 2031, roomGone = 2027, cannotPlay = 1765,
              onlyClanMembers = 1600;
}  // namespace Texts
