#pragma once
#include "game/match/weapons/weapon.h"

// Shoots by itself when an enemy is before the muzzle.
struct AutoFire : Component {
  bool isOn = false;
  void SetWeapon(Ref<Weapon>);
  void Update();  // of the own body, each frame

 private:
  Ref<Weapon> weapon;
  float range = 0;
};
