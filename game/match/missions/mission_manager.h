#pragma once
#include "game/engine.h"

struct Ingame;
struct Mission;

// The goals of team matches beside killing: a charge, a boat, loot. Which one is the map's matter; other matches have
// none.
struct MissionManager {
  static void Begin(Ingame& match);
  static void End();  // with the match
  static void MissionRoundStart();
  static void MissionRoundEnd();
  static void Update();  // every frame while a round is played
  static void DeathDuringMission();

  // Told by the servers.
  static void Planted(uint16_t user, int area);
  static void Defused(uint16_t user);
  static void Exploded();
  static void Escaped(bool result);
  static void Delivered(bool result);
  static void Run(bool taken, uint16_t user, glm::vec3 at);  // the loot

 private:
  static std::unique_ptr<Mission> mission;
};
