#pragma once

// What the screen of a match says.
namespace Texts {
constexpr int firstTo = 5744, targetsAfterNumber = 5745;
}
