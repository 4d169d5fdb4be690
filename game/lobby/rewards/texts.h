#pragma once

// What a reward is and how long it lasts.
namespace Texts {
constexpr int permanent = 1119, noRewardNow = 3052;
}  // namespace Texts
