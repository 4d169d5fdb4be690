#pragma once
#include "game/engine.h"
#include "messages/room_records.h"

struct StatusCharacter {
  int HP = 100;
  float MoveSpeed = 7, MoveAccel = 5, JumpPower = 6.2f;  // up to the waist
  bool Invincibility = false;
  bool IsPointUp = false, IsDoubleUp = false, IsDeathPenaltyPrevention = false, IsTeamKillPrevention = false,
       IsWeaponSupport = false, IsWeaponChangeSpeedUp = false, IsAddWeaponType = false;
  float ProtectHead = 0, ProtectLeg = 0, ProtectUpper = 0, AddPoint = 0;  // percent
};

// What a player has done to others, for the end of the match.
struct ProfileStatus {
  int HitHeadBody = 0, HitAll = 0, Assist = 0;
};

// The values of a body: what its template has, what the player's items add, and what is left of them now.
struct StatusManager {
  StatusCharacter Default, Current;
  ProfileStatus Profile;
  bool CheckForIntrusion = false;  // came late, and was let in
  bool IsWatch = false;            // waits for the next round as a spectator

  void Set(const XQ_GAMEROOM_USERINFO& player);  // what the player wears and owns, once for a match
  void Init();                                   // a new life
  void Damage(int value);
  bool IsAlive() const { return Current.HP > 0; }
  bool IsDeath() const { return !IsAlive(); }

 private:
  StatusCharacter Item;
};
