#pragma once
#include "servers/server/game_server.h"

namespace servers {

// What somebody did in a match, as it was judged.
struct Deeds {
  int32_t seconds = 0, kills = 0, headshots = 0;
  bool stayed = false;  // until its end
};
void CountMatch(Player& player, const Deeds& deeds);  // for the missions of the day, and for the event of the season

// On a new day the missions begin anew; rewards that were earned before and never claimed come by mail.
void EndDayOfMissions(Shared& shared, Account& account);

}  // namespace servers
