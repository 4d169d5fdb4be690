#pragma once
#include "game/data/enums.h"

// The goals of team matches beside killing: a charge, a boat, loot.
struct MissionManager {
  static void SettingMap(EGameModeType) {}
  static void SettingInit() {}  // for each round
  static void Update() {}       // by the player's own body, every frame
  static void DeathDuringMission() {}
};
