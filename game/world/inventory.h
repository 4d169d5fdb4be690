#pragma once
#include "game/world/weapon.h"

// The weapon sets of a body and what it holds of them.
struct Inventory : Component {
  ENUM_IN(TypeValue, int, A, B, C, D)
  enum Slot { Main, Sub, Knife, Throw1, Throw2, Throw3, SlotCount };
  using Set = std::array<Ref<Weapon>, SlotCount>;

  Set Weapons;  // of the set in use
  Ref<Weapon> CurrentWeapon;

  void Receive(int /*key*/) {}  // a KeyEvent from Weapon1 on
  void ChangeWeapon(const std::string& /*name*/) {}
  void ReceiveType(TypeValue) {}
  void ChangeType(TypeValue) {}
  void Revive() {}
  void Hide() {}
};
