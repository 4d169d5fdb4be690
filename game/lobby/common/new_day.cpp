#include "engine/app/clock.h"
#include "game/common/data/calendar.h"
#include "game/common/network/game_net.h"
#include "game/common/platform/identity.h"
#include "game/lobby/common/network_lobby.h"
#include "messages/battle_pass.h"
#include "messages/events.h"
#include "messages/mail.h"
#include "messages/offers.h"

// Requests the new daily rewards and missions when the date changes, whichever screen is open. The first request is
// sent on entering the lobby.
struct NewDay : Component {
  void Frame() override;

 private:
  void FollowClock();
  int day = 0;
  double clockOffset = 0;
};
COMPONENT(NewDay, Component)

// Changing the device's clock, perhaps during a match, doesn't change the servers' date, so that is fetched again.
void NewDay::FollowClock() {
  constexpr double minJump = 10;  // seconds
  const double offset = double(Clock::Date()) - Time::realNow;
  if (std::abs(offset - clockOffset) < minJump) return;
  clockOffset = offset;
  Run(Identity::UpdateCalendar());
}

void NewDay::Frame() {
  if (Network_Lobby::IsChangingServer()) return;
  FollowClock();
  constexpr int maxServerDelay = 10;  // seconds
  const int today = Calendar::DateOf(Calendar::Now() - maxServerDelay);
  if (today == std::exchange(day, today)) return;
  Send(AttendanceInfoReq{});
  Send(PlatformCheckIngameMissionRewardInfoReq{});
  Send(PlatformBattlePassInfoReq{});
  Send(PlatformEventAttendenceInfoReq{});
  Send(PlatformMailCheckReq{});
}
