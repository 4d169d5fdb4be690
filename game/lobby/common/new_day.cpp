#include "engine/app/clock.h"
#include "game/ground/data/calendar.h"
#include "game/ground/network/game_net.h"
#include "game/ground/platform/identity.h"
#include "messages/battle_pass.h"
#include "messages/events.h"
#include "messages/mail.h"
#include "messages/offers.h"

// With a day begin a new reward and new missions, whatever the player looks at. The first one is that of his coming.
struct NewDay : Component {
  void Frame() override;

 private:
  void FollowClock();
  int day = 0;
  double clockBegan = 0;
};
COMPONENT(NewDay, Component)

// Whoever sets the device's clock doesn't change the servers' day. It may have happened during a match.
void NewDay::FollowClock() {
  constexpr double jump = 10;  // seconds
  const double began = double(Clock::Date()) - Time::realNow;
  if (std::abs(began - clockBegan) < jump) return;
  clockBegan = began;
  Run(Identity::LearnDate());
}

void NewDay::Frame() {
  FollowClock();
  constexpr int serverIsLate = 10;  // seconds, at most
  const int today = Calendar::DateOf(Calendar::Now() - serverIsLate);
  if (today == std::exchange(day, today)) return;
  Send(AttendanceInfoReq{});
  Send(PlatformCheckIngameMissionRewardInfoReq{});
  Send(PlatformBattlePassInfoReq{});
  Send(PlatformEventAttendenceInfoReq{});
  Send(PlatformMailCheckReq{});
}
