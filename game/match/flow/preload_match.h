#pragma once
#include "engine/core/steps.h"

// Loads and creates what would otherwise hold up a frame of the match at the first shot, grenade or death.
engine::Steps PreloadMatch();
