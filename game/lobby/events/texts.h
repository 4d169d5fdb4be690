/*
 * Names the numeric text ids that the event pages pass to the text lookup.
 */
#pragma once

// Text ids of the events.
namespace Texts {
constexpr int attendance = 2312, daysToGo = 1774;
// The ids aren't consecutive: 3051 and 3056 are left out, and claim is far from the others. None
// can be derived from its neighbour by counting.
constexpr int dailyMission = 3050, notClaimableNow = 3052, notFinished = 3053, notClaimed = 3054, inProgress = 3055,
              claimed = 3057, claim = 1769;
constexpr int finishAllMissions = 1996, noBonusToday = 1886, bonusNotClaimed = 1887;
constexpr int coupon = 1778, unknownCoupon = 1773, couponAccepted = 3020, couponUsed = 3021, couponExpired = 3022,
              couponNotYours = 3023, couponNotNow = 3024;
constexpr int battlePass = 2624, battlePassRefused = 2625, free = 5532;
constexpr int seasonalEvent = 1953, notExchanged = 1167, tooFewEventCoins = 3304, eventCoins = 3352;
constexpr int tooFewKeys = 1976, noSupplyCoin = 1977, tooLittleSpForCoin = 1978, boxNotAvailable = 1979;
}  // namespace Texts
