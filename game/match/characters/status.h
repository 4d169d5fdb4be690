#pragma once
#include "game/engine.h"
#include "messages/room_records.h"

struct StatusCharacter {
  int HP = 100;
  float MoveSpeed = 7, MoveAccel = 5, JumpPower = 6.2f;  // jumps waist-high
  bool Invincibility = false;
  bool IsPointUp = false, IsDoubleUp = false, IsDeathPenaltyPrevention = false, IsTeamKillPrevention = false,
       IsWeaponSupport = false, IsWeaponChangeSpeedUp = false, IsAddWeaponType = false;
  float ProtectHead = 0, ProtectLeg = 0, ProtectUpper = 0, AddPoint = 0;  // percent
};

// A player's hit statistics for the end of the match.
struct ProfileStatus {
  int HitHeadBody = 0, HitAll = 0, Assist = 0;
};

// The values of a character: defaults from its template, bonuses from the player's items, and the current values.
struct StatusManager {
  StatusCharacter Default, Current;
  ProfileStatus Profile;
  bool IsWatch = false;  // spectator until the next round

  void Set(const XQ_GAMEROOM_USERINFO& player);  // bonuses of the player's items, once per match
  void Init();                                   // at each respawn
  void Damage(int value);
  bool IsAlive() const { return Current.HP > 0; }
  bool IsDeath() const { return !IsAlive(); }

 private:
  StatusCharacter Item;
};
