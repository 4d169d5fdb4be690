#pragma once
#include "game/match/weapons/weapon.h"

// Fires automatically while an enemy is in the crosshair.
struct AutoFire : Component {
  bool isAllowed = false;  // by the settings of the room
  bool IsOn() const;       // allowed, and chosen by the player
  void SetWeapon(Ref<Weapon>);
  void Update();  // own character, each frame

 private:
  Ref<Weapon> weapon;
  float range = 0;
};
