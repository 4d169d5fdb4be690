#pragma once

// Text ids of profiles and nicknames.
namespace Texts {
constexpr int noSuchPlayer = 2032, profileOf = 1824, country = 3310, countryNotChanged = 3311;
constexpr int nickname = 2006, nicknameNotSaved = 2018, nicknameBad = 2003, nicknameTaken = 2007, noEmoji = 2016,
              noBlanks = 2015, twoToTwelveLetters = 2017, onlyLatinLetters = 2024;

// Emblems and titles.
constexpr int emblems = 1300, titles = 1301, newEmblem = 2033, emblemWon = 2034, newTitle = 2035, titleWon = 2036;
}  // namespace Texts
