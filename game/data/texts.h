#pragma once

// The numbers of what message boxes say, and of other texts that stand in several places. The words are in
// content/CSV/Language.csv. A subject names its own in its folder, so that a new one is no news to all others.
namespace Texts {

// Titles and buttons.
constexpr int no = 13, yes = 15, notice = 18, back = 22, close = 5902, saved = 25, quitGame = 2202, start = 5222,
              changeNickname = 2603;

// Words.
constexpr int clan = 1500, server = 1906, channel = 1916, nickname = 2006, allowed = 1970, notAllowed = 1971,
              waiting = 1972, loading = 1973, on = 5906, off = 5907, firstTip = 5041, lastTip = 5046, level = 5106,
              supplyKey = 2324, cash = 1146, rewardAdded = 1445, toAll = 2721, toTeam = 2722, offline = 1557,
              day = 5918, days = 1139, lastDay = 1449, pieces = 1140, purchaseComplete = 1180;

// Ranks: five with names of their own, then fifteen names with five grades each.
constexpr int firstRank = 51, firstGradedRank = 56, lastRank = 69, firstGrade = 2300;

// Start and sign-in.
constexpr int filesDamaged = 3503, signInFailed = 3435, socialSignInFailed = 3433, unknownAccount = 3437,
              wrongPassword = 3438, wantToQuit = 2207;

// The connection.
constexpr int notConnected = 2319, noAnswer = 2047, gameWillClose = 2022, connectionLost = 2045, serverHungUp = 2023;

// Servers and channels.
constexpr int noFreeSlot = 2031;

// Rooms.
constexpr int roomGone = 2027, lobby = 1762, leaveRoom = 1763;

// Matches.
constexpr int cannotPlay = 1765, layoutSaved = 1203, tryAgain = 3000, matchLoads = 2109, titleLoads = 2110;
}  // namespace Texts
