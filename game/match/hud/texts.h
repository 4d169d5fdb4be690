#pragma once

// What the screen of a match says.
namespace Texts {
constexpr int firstTo = 5744, targetsAfterNumber = 5745;
constexpr int toAll = 2721, toTeam = 2722;  // before who writes
}  // namespace Texts
