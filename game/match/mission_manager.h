#pragma once
#include "game/data/enums.h"
#include "game/engine.h"

// The goals of team matches beside killing: a charge, a boat, loot.
struct MissionManager {
  static void SettingMap(EGameModeType) {}
  static void SettingInit() {}  // for each round
  static void MissionRoundStart() {}
  static void MissionRoundEnd() {}
  static void Update() {}  // by the player's own body, every frame
  static void DeathDuringMission() {}

  // Told by the servers.
  static void Planted(int /*area*/) {}
  static void Defused() {}
  static void Exploded() {}
  static void Escaped(bool) {}
  static void Delivered(bool) {}
  static void Taken(uint16_t /*user*/) {}
  static void Dropped(glm::vec3) {}
};
