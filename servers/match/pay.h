// The results of a match for its players: rewards, statistics, daily missions and clan records.
#pragma once
#include "servers/match/match_state.h"

namespace servers {

void PayLeaver(MatchState& state, Fighter& fighter);
void PayAll(MatchState& state);  // at the end of a match

// Weapons of the set whose wear the client hasn't reported get all of it, so that nobody avoids repairs by not
// reporting or by disconnecting. Set -1 = the mode has its own weapons.
void ApplyMissingWear(Player& player, int32_t set);

}  // namespace servers
