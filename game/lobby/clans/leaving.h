#pragma once
#include "game/engine.h"

// Each asks the player first.
Routine LeaveClan();
Routine DisbandClan();
