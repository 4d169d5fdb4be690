#pragma once

// Ids of texts that message boxes of all subjects use.
namespace Texts {
constexpr int no = 13, yes = 15, notice = 18, tryAgain = 3000, noAnswer = 2047, serverHungUp = 2023;
constexpr int quitGame = 2202, wantToQuit = 2207;
}  // namespace Texts
