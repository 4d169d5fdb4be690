#include "engine/app/clock.h"
#include "game/ground/data/calendar.h"
#include "game/ground/network/game_net.h"
#include "game/ground/platform/identity.h"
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
  double clockBegan = 0;
};
COMPONENT(NewDay, Component)

// Changing the device's clock, perhaps during a match, doesn't change the servers' date, so that is fetched again.
void NewDay::FollowClock() {
  constexpr double jump = 10;  // seconds
  const double began = double(Clock::Date()) - Time::realNow;
  if (std::abs(began - clockBegan) < jump) return;
  clockBegan = began;
  Run(Identity::LearnDate());
}

void NewDay::Frame() {
  FollowClock();
  constexpr int serverIsLate = 10;  // max delay of the server's clock in seconds
  const int today = Calendar::DateOf(Calendar::Now() - serverIsLate);
  if (today == std::exchange(day, today)) return;
  Send(AttendanceInfoReq{});
  Send(PlatformCheckIngameMissionRewardInfoReq{});
  Send(PlatformBattlePassInfoReq{});
  Send(PlatformEventAttendenceInfoReq{});
  Send(PlatformMailCheckReq{});
}
