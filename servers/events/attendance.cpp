// Daily attendance rewards: for each day of the month, and for each day of the season's event.
#include "messages/events.h"
#include "messages/offers.h"
#include "servers/shop/transactions.h"

namespace servers {

namespace {

// Lists and hands out two separate series of attendance rewards, one that starts again each month
// and one for the season. Each series keeps the number of days attended, which is also the index
// of the next prize, and the date of the last one, which limits it to one prize a day. Prizes go
// out by post.
constexpr int32_t coinsPerDay = 10;

Attendance& AttendanceOf(Player& player) {
  Attendance& attendance = player.account->events.attendance;
  // Dropping the day turns 20261224 into 202612, so the first request in another month starts the
  // count again.
  const int32_t month = player.shared.clock.Today() / 100;
  if (attendance.month != month) attendance = {.month = month};
  return attendance;
}

// Also true when there are no rewards left this month.
bool HasAttended(Player& player) {
  const Attendance& attendance = AttendanceOf(player);
  // The second check also keeps Attend from indexing past the last prize.
  return attendance.last == player.shared.clock.Today() ||
         attendance.days >= int32_t(player.shared.prizes.attendance.size());
}

void TellMonth(Player& player, const AttendanceInfoReq&) {
  const std::vector<Prize>& prizes = player.shared.prizes.attendance;
  AttendanceInfoAck reply{AttendanceOf(player).days, HasAttended(player), uint32_t(prizes.size()), {}};
  // The size before adding gives the day number, so the first prize is day 1.
  for (const Prize& prize : prizes) reply.rewards.push_back({int32_t(reply.rewards.size()) + 1, 0, prize.id});
  player.Send(reply);
}

void Attend(Player& player, const AttendanceCheckReq& request) {
  Attendance& attendance = AttendanceOf(player);
  // The client must name the next day: after 3 attended days only day 4 is accepted.
  if (HasAttended(player) || request.day != attendance.days + 1 || player.SimulatesRefusal())
    return player.Send(AttendanceCheckAck{AttendanceCheckAck::Refused});
  attendance.last = player.shared.clock.Today();
  // The count is raised only afterwards, in the answer, so day 4 takes the prize at index 3.
  PostPrize(player.shared, *player.account, Letter::Attendance,
            player.shared.prizes.attendance[size_t(attendance.days)]);
  player.Send(AttendanceCheckAck{AttendanceCheckAck::Received, ++attendance.days});
}

// --- the season's event

void TellSeason(Player& player, const PlatformEventAttendenceInfoReq&) {
  const Season& season = player.account->events.season;
  PlatformEventAttendenceInfoAck reply;
  // The player's progress is repeated in every row.
  for (const Prize& prize : player.shared.prizes.season)
    reply.days.push_back(
        {season.days, std::to_string(season.last), int32_t(reply.days.size()) + 1, prize.id, prize.name, 1});
  player.Send(reply);
}

void AttendSeason(Player& player, const PlatformEventAttendenceRewardReq&) {
  Season& season = player.account->events.season;
  const std::vector<Prize>& prizes = player.shared.prizes.season;
  // The count check guards the index into the prizes below; it also refuses everyone when there
  // are no prizes.
  if (season.last == player.shared.clock.Today() || season.days >= int32_t(prizes.size()) || player.SimulatesRefusal())
    return player.Send(PlatformEventAttendenceRewardAck{});
  season.last = player.shared.clock.Today();
  const Prize& prize = prizes[size_t(season.days++)];
  PostPrize(player.shared, *player.account, Letter::Event, prize);
  Give(player, {.kind = Gift::EventCoin, .count = coinsPerDay});
  player.Send(PlatformEventAttendenceRewardAck{PlatformEventAttendenceRewardAck::Received, prize.id});
  // The coins just given have changed the balance, so the client is sent the new one.
  player.Send(PlatformEventCoinInfoAck{int32_t(Has(*player.account, Currency::EventCoin))});
}

}  // namespace

const Handlers attendanceHandlers = {On<TellMonth>(), On<Attend>(), On<TellSeason>(), On<AttendSeason>()};

}  // namespace servers
