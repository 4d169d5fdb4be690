#pragma once

// Text ids of the mailbox.
namespace Texts {
constexpr int mail = 1330, daysLeft = 1332, lastDays = 1425, mailNotReceived = 2046;
constexpr int fromAttendance = 201, fromMissions = 202, fromEvent = 206, fromTeam = 214;  // titles of mails
}  // namespace Texts
