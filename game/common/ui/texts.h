#pragma once

// Text ids of message boxes, for all features.
namespace Texts {
constexpr int no = 13, yes = 15, notice = 18, tryAgain = 3000, noAnswer = 2047, serverHungUp = 2023;
constexpr int quitGame = 2202, wantToQuit = 2207;
}  // namespace Texts
