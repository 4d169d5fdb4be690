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

  int Point = 0;
  void Begin();  // of a match
  void Kill();
  bool Buy(int type);

 private:
  void Earn(int points);
};
