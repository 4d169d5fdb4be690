#pragma once
#include "game/engine.h"
#include "messages/match_enums.h"
#include "messages/modes.h"

// Names for the numeric values in match messages, for templates and the log.
ENUM_NAMES(EGameModeType, GAME_MODES)
ENUM_NAMES(eTEAMFLAG, TEAM_FLAGS)
ENUM_NAMES(KeyEvent, KEY_EVENTS)
ENUM_NAMES(AnimationType, ANIMATION_TYPES)
ENUM_NAMES(ThirdType, THIRD_TYPES)
ENUM_NAMES(GrenadeType, GRENADE_TYPES)
