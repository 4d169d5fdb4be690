#pragma once
#include "game/engine.h"

// The account of a body in the grenade mode: kills give points, and points buy grenades.
struct EventGrenade : Component {
  ENUM_IN(Type, int, Grenade, CrazyMoneky, SickSheep, Death, None)
  struct Info {
    const char* weapon;
    float CoolTime;  // seconds from throw to throw
    int Price;
  };
  static const Info& InfoOf(Type);

  static constexpr int atFirst = 700, ofAKill = 100;
  int Point = 0;
  void Begin() { Point = atFirst; }  // of a match
  void Kill() { Point += ofAKill; }
  bool Buy(int type);
};
