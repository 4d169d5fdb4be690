#pragma once

// What the sign-in says.
namespace Texts {
constexpr int nicknameNotSaved = 2018, nicknameBad = 2003, nicknameTaken = 2007, noEmoji = 2016, noBlanks = 2015,
              twoToTwelveLetters = 2017, onlyLatinLetters = 2024, serversBusy = 2350;
constexpr int nickname = 2006;
}  // namespace Texts
