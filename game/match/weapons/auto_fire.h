#pragma once
#include "game/match/weapons/weapon.h"

// Shoots by itself when an enemy is before the muzzle.
struct AutoFire : Component {
  bool isAllowed = false;  // in this room
  bool IsOn() const;       // and the player wants it
  void SetWeapon(Ref<Weapon>);
  void Update();  // of the own body, each frame

 private:
  Ref<Weapon> weapon;
  float range = 0;
};
