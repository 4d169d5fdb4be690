#pragma once
#include "engine/core/steps.h"

// All that a match would otherwise read or make when it is first heard, thrown or shown: the first shot, grenade or
// death must not hold up a frame.
engine::Steps MatchNeeds();
