#pragma once
#include "game/data/enums.h"
#include "game/world/inventory.h"

// Weapons, ammunition and the choice of a set.
struct WeaponInfoUI : Component {
  void SetModeInit(EGameModeType) {}
  void SetWeaponData(const Inventory::Set&, const std::vector<Inventory::Set>& /*sets*/) {}
  void SetBulletCount(const Weapon&, int /*slot*/) {}
  void OnClick_WeaponTap(int /*slot*/, Weapon*, const Inventory::Set&) {}
  void ChangeWeaponSet(int) {}
  void AppearChangeBtn(bool) {}  // offers the other sets
};

// The buttons that take another weapon into the hands.
struct WeaponChangeUI : Component {
  void SetWeaponeChange(const Inventory::Set&) {}
  void Touch_WeaponeSelectButton(int /*slot*/, Weapon*) {}
};

// The four grenades of the event mode.
struct GrenadeModeUI : Component {
  void OnClick_Grenade(int) {}
  void RefreshPoint() {}
  void SetBulletCount() {}
  void ThrowGrenade(int) {}
};
