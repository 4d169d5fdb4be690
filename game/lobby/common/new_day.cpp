#include "game/ground/data/calendar.h"
#include "game/ground/network/game_net.h"
#include "messages/battle_pass.h"
#include "messages/events.h"
#include "messages/mail.h"
#include "messages/offers.h"

// With a day begin a new reward and new missions, whatever the player looks at. The first one is that of his coming.
struct NewDay : Component {
  void Frame() override;

 private:
  int day = 0;
};
COMPONENT(NewDay, Component)

void NewDay::Frame() {
  constexpr int serverIsLate = 10;  // seconds, at most
  const int today = Calendar::DateOf(Calendar::Now() - serverIsLate);
  if (today == std::exchange(day, today)) return;
  Send(AttendanceInfoReq{});
  Send(PlatformCheckIngameMissionRewardInfoReq{});
  Send(PlatformBattlePassInfoReq{});
  Send(PlatformEventAttendenceInfoReq{});
  Send(PlatformMailCheckReq{});
}
