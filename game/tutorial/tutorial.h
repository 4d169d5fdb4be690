#pragma once
#include "game/engine.h"

// How far the player has come in the first steps through the lobby. The server remembers it.
struct Tutorial {
  ENUM_IN(Tutorial_Type, int, None = -1, StartTutorial, CharacterShop, WeaponShop, Emblem, Title, Ingame, Ingame2,
          EndTutorial, Release)
  static inline Tutorial_Type tutorial_Type = Tutorial_Type::None;
  static bool IsTutorial() { return tutorial_Type < Tutorial_Type::Release; }

  // As the account has it. A server that forgets leads nobody again who has come to the end on this device.
  static void Begin(int stage, bool isNewcomer);
  static void GoTo(Tutorial_Type stage);

  static void ServerPacketNextStage();  // never beyond the last one
  static void ServerPacketTutorialNextStage(Tutorial_Type stage);
  static void ServerPacketEmblem();
  static void ServerPacketTitle();
  static void ServerPacketReward();

  // Its match ends with the third target.
  static constexpr int targets = 15, targetsToHit = 3;
  static void BeginMatch();
  static void TargetDown();

 private:
  static inline int TargetDeath = 0;
};
