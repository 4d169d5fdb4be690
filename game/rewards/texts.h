#pragma once

// What a reward is and how long it lasts.
namespace Texts {
constexpr int day = 5918, daysAfterNumber = 1931, piecesAfterNumber = 1993, permanent = 1119;
}  // namespace Texts
