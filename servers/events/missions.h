#pragma once
#include "servers/server/game_server.h"

namespace servers {

// What a player did in a match, as the servers counted it.
struct MatchCounts {
  int32_t seconds = 0, kills = 0, headshots = 0;
  bool stayed = false;  // until its end
};
void CountMatch(Player& player, const MatchCounts& counts);  // for daily missions, supply keys and event coins

// When a new day has begun, resets the daily missions and mails the rewards that were earned but not claimed.
void ResetMissionsOnNewDay(Shared& shared, Account& account);

}  // namespace servers
