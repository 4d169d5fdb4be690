// Repeats messages that may have been lost, and sends the state of the match to players who join late.
#pragma once
#include "servers/match/mission.h"

namespace servers {

class Reminders {
 public:
  Reminders(MatchState& state, Mission& mission) : state(state), mission(mission) {}
  void Update();
  void TellMissedState(const Fighter& listener);  // state that is normally sent only when it changes
  void TellState(Fighter& newcomer);              // call this when the connection works; sends it at most twice

 private:
  void Remind(Fighter& fighter);

  MatchState& state;
  Mission& mission;
  double remindedAt = 0;
};

}  // namespace servers
