// What a match was worth to those who were in it: pay, records, missions of the day, and what they did for their clans.
#pragma once
#include "servers/match/battle.h"

namespace servers {

void PayWhoLeaves(Battle& battle, Fighter& fighter);
void PayAll(Battle& battle);  // at the end

}  // namespace servers
