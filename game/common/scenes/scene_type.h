#pragma once
#include "engine/core/type.h"

// Scenes, named after their templates in content/scenes. Those between Ingame and Ingame_end are match maps.
ENUM(eSceneType, int, Title, Lobby, Ingame, ffa_Desert, Missle, Shanghai, Desertcamp, Nervegas, toytower, ffa_shanghai,
     ffa_RepairCenter, ffa_cargoship, ffa_warehouse, Snipe_ValleySniper, Ingame_end)
