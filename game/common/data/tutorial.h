#pragma once
#include "game/engine.h"

// The player's progress in the lobby tutorial.
namespace Tutorial {
ENUM(Tutorial_Type, int, None = -1, StartTutorial, CharacterShop, WeaponShop, Emblem, Title, Ingame, Ingame2,
     EndTutorial, Release)
inline Tutorial_Type tutorial_Type = Tutorial_Type::None;
inline bool IsTutorial() { return tutorial_Type < Tutorial_Type::Release; }
}  // namespace Tutorial
