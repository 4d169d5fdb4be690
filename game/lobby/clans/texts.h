#pragma once

// Text ids of the clan screens.
namespace Texts {
// Members and their grades.
constexpr int clanMaster = 1504, clanOfficer = 1554, clanMember = 1555, clanApplicant = 1560,
              onlyOfficersBecomeMaster = 1311, masterStaysMaster = 1312, gradeChanged = 1313, gradeNotChanged = 1314,
              memberRemoved = 1318, applicantAccepted = 1561, applicantRefused = 1562, noLongerApplicant = 1599,
              chooseMember = 1964;

// Notice, recruiting text, and who may join.
constexpr int noClanNotice = 1563, noticeTooLong = 1564, recruitingSaved = 1565, recruitingNotSaved = 1566,
              clanNoticeSaved = 1567, clanNoticeNotSaved = 1568, openToAll = 1507, onApproval = 1518, lowestRank = 1559,
              onlyMasterMay = 1596, settingsNotSaved = 1597, settingsSaved = 1598;

// Joining.
constexpr int joinClan = 5119, askToJoin = 5607, rankTooLowToJoin = 1569, askedAlready = 1570, clanFull = 1571,
              tooManyRequests = 1572, askedToJoin = 1573, welcomeToClan = 1323, nowMember = 1315, noIntroduction = 5648;

// Founding.
constexpr int needMoneyToFound = 1574, inClanAlready = 1575, enterClanName = 1576, clanNameTooLong = 1577,
              clanNameTooShort = 1578, noKoreanName = 1579, tooPoorToFound = 1580, rankTooLowToFound = 1581,
              wrongClanNameLength = 1582, wrongClanName = 1583, clanNameTaken = 1584, clanFounded = 1585,
              clanNotFounded = 1586;

// Leaving and disbanding.
constexpr int leaveClan = 1551, wantToLeaveClan = 1317, disbandClan = 1538, wantToDisbandClan = 1316,
              masterCannotLeave = 1587, clanNotLeft = 1588, clanNotDisbanded = 1589;

// Changes to a membership.
constexpr int wasDisbanded = 1590, youAreMember = 1591, youWereRemoved = 1592, disbandedByMaster = 1593,
              yourNewGrade = 1594, youLeftClan = 1595;

// Invitations.
constexpr int clanInvitationSent = 2325, clanInvitationRefused = 1963, cannotBeInvited = 3410, cannotInviteNow = 3411;

// Shown after a number.
constexpr int gamesPlayed = 1529, gamesWon = 1530, gamesLost = 1531;
}  // namespace Texts
