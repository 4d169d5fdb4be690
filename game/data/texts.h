#pragma once

// The numbers of what message boxes say, and of other texts that stand in several places. The words are in
// content/CSV/Language.csv.
namespace Texts {

// Titles and buttons.
constexpr int no = 13, yes = 15, notice = 18, back = 22, saved = 25, quitGame = 2202, start = 5222, joinMatch = 5223,
              changeNickname = 2603;

// Words.
constexpr int clan = 1500, beginner = 1617, server = 1906, channel = 1916, nickname = 2006, allowed = 1970,
              notAllowed = 1971, waiting = 1972, loading = 1973, on = 5906, off = 5907, firstTip = 5041, lastTip = 5046,
              level = 5106, supplyKey = 2324, toAll = 2721, toTeam = 2722;

// Ranks: five with names of their own, then fifteen names with five grades each.
constexpr int firstRank = 51, firstGradedRank = 56, lastRank = 69, firstGrade = 2300;

// Start and sign-in.
constexpr int newVersion = 1611, noServerInformation = 2043, downloadFailed = 3502, filesDamaged = 3503,
              signInFailed = 3435, socialSignInFailed = 3433, unknownAccount = 3437, wrongPassword = 3438,
              nicknameNotSaved = 2018, nicknameBad = 2003, nicknameTaken = 2007, noEmoji = 2016, noBlanks = 2015,
              twoToTwelveLetters = 2017, onlyLatinLetters = 2024, wantToQuit = 2207, closedForMaintenance = 2044,
              downloading = 2103, serversBusy = 2350;

// Why the game's files are missing.
constexpr int filesNotLoaded = 3500, diskFull = 3501, downloadBroken = 3504, noStore = 3505, deviceUnfit = 3506,
              downloadCanceled = 3507;

// The connection.
constexpr int notConnected = 2319, noAnswer = 2047, gameWillClose = 2022, serverHungUp = 2023, connectionLost = 2045;

// Servers and channels.
constexpr int chooseServer = 2320, chooseChannel = 1969, noFreeSlot = 2031, onlyBeginners = 2113,
              onlyClanMembers = 1600, quiet = 1929, normal = 1896, busy = 1897;

// Rooms.
constexpr int createRoom = 1920, roomNotCreated = 1961, enterRoomName = 1962, enterPassword = 1975,
              checkRoomSettings = 3207, chooseRoom = 1958, roomClosed = 1959, roomGone = 2027, noQuickMatch = 1951,
              autoFireStaysOn = 1618, chooseMap = 2318, seatTaken = 2316, choosePlayerFirst = 1954, notYourself = 1997,
              invitationNotSent = 1963, enterMessage = 1847, choosePlayer = 1964, invitationSent = 1965,
              yourInvitationWasSent = 1966, invitesYou = 1967, lateJoin = 1942, noLateJoin = 1943, practiceRoom = 5210,
              roomNotEntered = 2026, matchNotJoined = 1985, firstRoomName = 1980, lobby = 1762, leaveRoom = 1763;

// What members of a room do.
constexpr int ready = 5220, inMatch = 5230, inInventory = 5231;

// Matches.
constexpr int cannotPlay = 1765, noMainWeapon = 1766, onlySniperRifles = 3322, matchNotStarted = 1955,
              notEveryoneReady = 1956, alone = 1957, blueNeedsMore = 1948, redNeedsMore = 1949, tooFewPlayers = 3209,
              tooFewBesidesObservers = 2112, tooLateToJoin = 2025, matchLost = 2111, pleaseWait = 2204,
              waitingForOthers = 2205, layoutSaved = 1203, teamsNeedMore = 3208, tryAgain = 3000, matchLoads = 2109,
              titleLoads = 2110;

// Missions, as the own side sees them.
constexpr int planting = 1621, planted = 1622, defusing = 1623, defused = 1624, exploded = 1625, weHaveLoot = 1626,
              redHasLoot = 1627, lootDropped = 1628, weBroughtLoot = 1629, redBroughtLoot = 1630, weEscaped = 1631,
              weDidNotEscape = 1632, weStoppedRed = 1633, redEscaped = 1634, redPlants = 2361, redEscapes = 2362,
              redSteals = 5771;
}  // namespace Texts
