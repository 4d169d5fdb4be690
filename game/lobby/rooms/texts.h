#pragma once

// Text ids of rooms and the room list.
namespace Texts {
constexpr int joinMatch = 5223, createRoom = 1920, roomNotCreated = 1961, enterRoomName = 1962, enterPassword = 1975,
              checkRoomSettings = 3207, chooseRoom = 1958, roomClosed = 1959, noQuickMatch = 1951,
              autoFireStaysOn = 1618, chooseMap = 2318, seatTaken = 2316, choosePlayerFirst = 1954, notYourself = 1997,
              invitationNotSent = 1963, enterMessage = 1847, choosePlayer = 1964, invitationSent = 1965,
              yourInvitationWasSent = 1966, invitesYou = 1967, lateJoin = 1942, noLateJoin = 1943, practiceRoom = 5210,
              roomNotEntered = 2026, roomForbidden = 2028, roomBarred = 2029, roomRefused = 2030, matchNotJoined = 1985,
              firstRoomName = 1980;
constexpr int ready = 5220, inMatch = 5230, inInventory = 5231;  // shown beside a member's name
constexpr int noMainWeapon = 1766, onlySniperRifles = 3322, matchNotStarted = 1955, notEveryoneReady = 1956,
              alone = 1957, blueNeedsMore = 1948, redNeedsMore = 1949, tooFewPlayers = 3209,
              tooFewBesidesObservers = 2112, tooLateToJoin = 2025, teamsNeedMore = 3208;
constexpr int start = 5222, allowed = 1970, notAllowed = 1971, waiting = 1972, on = 5906, off = 5907;
}  // namespace Texts
