#pragma once
#include "engine/core/type.h"

ENUM(FILTER_GAMEMODE, int, DEATHMATCH = 0, TEAMMATCH = 1, PRACTICE = 7, TEAMDEATHMATCH = 9, ALL = 10, SNIPER = 14,
     EVENT = 30)
ENUM(FILTER_STATE, int, ALL, WAITING, PLAYING, LOADING)
ENUM(FILTER_INTRUSION, int, ALL, POSSIBLE, IMPOSSIBLE)

// The scenes, named like their templates in content/scenes. Those between Ingame and Ingame_end are maps of matches.
ENUM(eSceneType, int, Title, Lobby, Ingame, ffa_Desert, Missle, Shanghai, Desertcamp, Nervegas, toytower, ffa_shanghai,
     ffa_RepairCenter, ffa_cargoship, ffa_warehouse, Snipe_ValleySniper, Ingame_end)
