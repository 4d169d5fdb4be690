#pragma once
#include "game/engine.h"

struct Ingame;
struct Mission;

// The goals of team matches besides kills: a bomb, an escape, loot. The map decides which one; other matches have none.
struct MissionManager {
  static void Begin(Ingame& match);
  static void End();  // at the end of the match
  static void MissionRoundStart();
  static void MissionRoundEnd();
  static void Update();  // every frame while a round is played
  static void DeathDuringMission();

  // Received from the servers.
  static void Planted(uint16_t user, int area);
  static void Defused(uint16_t user);
  static void Exploded();
  static void Escaped(bool result);
  static void Delivered(bool result);
  static void Run(bool taken, uint16_t user, glm::vec3 at);  // the loot was taken or dropped

 private:
  static std::unique_ptr<Mission> mission;
};
