#pragma once
#include "game/engine.h"

// A player's points in the grenade mode: kills earn points, and points buy grenades.
struct EventGrenade : Component {
  ENUM_IN(Type, int, Grenade, CrazyMoneky, SickSheep, Death, None)
  struct Info {
    const char* weapon;
    float CoolTime;  // seconds between two throws
    int Price;
  };
  static const Info& InfoOf(Type);

  static constexpr int startPoints = 700, pointsPerKill = 100;
  int Point = 0;
  void Begin() { Point = startPoints; }  // at the start of a match
  void Kill() { Point += pointsPerKill; }
  bool Buy(int type);
};
