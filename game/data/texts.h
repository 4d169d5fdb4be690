#pragma once

// The numbers of what message boxes say, and of other texts that stand in several places. The words are in
// content/CSV/Language.csv.
namespace Texts {

// Titles and buttons.
constexpr int no = 13, yes = 15, notice = 18, saved = 25, quitGame = 2202;

// Words.
constexpr int clan = 1500, beginner = 1617, server = 1906, channel = 1916, nickname = 2006, allowed = 1970,
              notAllowed = 1971, waiting = 1972, on = 5906, off = 5907, firstTip = 5041, lastTip = 5046;

// Start and sign-in.
constexpr int newVersion = 1611, noServerInformation = 2043, downloadFailed = 3502, filesDamaged = 3503,
              signInFailed = 3435, socialSignInFailed = 3433, unknownAccount = 3437, wrongPassword = 3438,
              nicknameNotSaved = 2018, wantToQuit = 2207;

// The connection.
constexpr int notConnected = 2319, noAnswer = 2047, gameWillClose = 2022, serverHungUp = 2023, connectionLost = 2045;

// Servers and channels.
constexpr int chooseServer = 2320, chooseChannel = 1969, noFreePlace = 2031, onlyBeginners = 2113,
              onlyClanMembers = 1600;

// Rooms.
constexpr int createRoom = 1920, roomNotCreated = 1961, enterRoomName = 1962, enterPassword = 1975,
              checkRoomSettings = 3207, chooseRoom = 1958, roomClosed = 1959, roomGone = 2027, noQuickMatch = 1951,
              autoFireStaysOn = 1618, chooseMap = 2318, seatTaken = 2316, choosePlayerFirst = 1954, notYourself = 1997,
              invitationNotSent = 1963, enterMessage = 1847, choosePlayer = 1964, invitationSent = 1965,
              yourInvitationWasSent = 1966;

// Matches.
constexpr int cannotPlay = 1765, noMainWeapon = 1766, onlySniperRifles = 3322, matchNotStarted = 1955,
              notEveryoneReady = 1956, alone = 1957, blueNeedsMore = 1948, redNeedsMore = 1949, tooFewPlayers = 3209,
              tooFewBesidesObservers = 2112, tooLateToJoin = 2025, matchLost = 2111, pleaseWait = 2204,
              waitingForOthers = 2205, layoutSaved = 1203;
}  // namespace Texts
