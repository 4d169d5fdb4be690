// Datagrams may be lost. What isn't followed by another one of its kind is told again, and who comes late hears how the
// match stands.
#pragma once
#include "servers/match/mission.h"

namespace servers {

class Reminders {
 public:
  Reminders(Battle& battle, Mission& mission) : battle(battle), mission(mission) {}
  void Live();
  void TellWhatIsMissed(const Fighter& listener);  // of what is told only when it changes

 private:
  void Remind(Fighter& fighter);
  void TellHowItStands(const Fighter& newcomer);

  Battle& battle;
  Mission& mission;
  double remindedAt = 0;
};

}  // namespace servers
