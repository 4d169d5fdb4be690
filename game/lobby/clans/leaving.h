#pragma once
#include "game/engine.h"

// Both ask for confirmation first.
Routine LeaveClan();
Routine DisbandClan();
