#pragma once

// Text ids of rewards.
namespace Texts {
constexpr int permanent = 1119, noRewardNow = 3052, spInstead = 5571;
}  // namespace Texts
