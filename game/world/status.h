#pragma once
#include "game/engine.h"
#include "game/messages/room_records.h"

struct StatusCharacter {
  int HP = 100;
  float MoveSpeed = 7, MoveAccel = 5, JumpPower = 7;
  bool Invincibility = false, IsTeamKillPrevention = false, IsWeaponSupport = false, IsWeaponChangeSpeedUp = false;
  bool IsPointUp = false, IsDoubleUp = false, IsDeathPenaltyPrevention = false, IsAddWeaponType = false;
  float AddPoint = 0;  // percent
};

// The values of a body: what its template has, what the player's items add, and what is left of them now.
struct StatusManager {
  StatusCharacter Default, Current;
  struct {
    int HitHeadBody = 0, HitAll = 0;
  } Profile;
  bool IsWatch = false;  // waits for the next round as a spectator

  void Set(const XQ_GAMEROOM_USERINFO&) {}
  void Init() { Current = Default; }
  void Damage(int) {}
  bool IsDeath() const { return Current.HP <= 0; }
};
