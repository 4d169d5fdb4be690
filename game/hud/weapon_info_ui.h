#pragma once
#include "engine/ui/widgets.h"
#include "game/data/enums.h"
#include "game/world/inventory.h"

// The weapons of the set in use with their ammunition, and the choice of another set.
struct WeaponInfoUI : Component {
  struct SLOTDATA {
    std::vector<Ref<Image>> images;
    std::vector<Ref<Label>> names;
  };
  std::array<Ref<Object>, 6> Weapons, BlindImg;
  std::array<Ref<Object>, 3> SelectImg;
  std::array<Ref<Image>, 3> WeaponImg, grenadeImgs;
  std::array<Ref<Label>, 5> BulletCount;
  std::array<Ref<Label>, 3> WeaponName;
  Ref<Label> uiWeaponSet;
  Ref<Object> weaponSetObj, weaponSlotPop, grenadeBG, baseObj;
  std::array<Ref<Object>, 4> slotObjs;
  std::array<SLOTDATA, 4> sloData;

  void SetModeInit(EGameModeType) {}
  void SetWeaponData(const Inventory::Set&, const std::vector<Inventory::Set>& /*sets*/) {}
  void SetBulletCount(const Weapon&, int /*slot*/) {}
  void OnClick_WeaponTap(int /*slot*/, Weapon*, const Inventory::Set&) {}
  void ChangeWeaponSet(int) {}
  void AppearChangeBtn(bool) {}  // offers the other sets
};
