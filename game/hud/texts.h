#pragma once

// What the screen of a match says.
namespace Texts {
constexpr int firstTo = 5744, targetsAfterNumber = 5745;
constexpr int saved = 25, layoutSaved = 1203;
}  // namespace Texts
