// The results of a match for its players: rewards, statistics, daily missions and clan records.
#pragma once
#include "servers/match/battle.h"

namespace servers {

void PayLeaver(Battle& state, Fighter& fighter);
void PayAll(Battle& state);  // at the end of a match

}  // namespace servers
