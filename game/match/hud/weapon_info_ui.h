#pragma once
#include "engine/ui/widgets.h"
#include "game/match/weapons/inventory.h"
#include "messages/modes.h"

// The weapons of the current set with their ammunition, and the choice of another set.
struct WeaponInfoUI : Component {
  struct SLOTDATA {
    std::vector<Ref<Image>> images;
    std::vector<Ref<Label>> names;
  };
  std::array<Ref<Object>, 6> Weapons, BlindImg;
  std::array<Ref<Object>, 3> SelectImg;
  std::array<Ref<Image>, 3> WeaponImg, grenadeImgs;
  std::array<Ref<Label>, 5> BulletCount;  // both guns, then the grenades
  std::array<Ref<Label>, 3> WeaponName;
  Ref<Label> uiWeaponSet;
  Ref<Object> weaponSetObj, weaponSlotPop, grenadeBG, baseObj;
  std::array<Ref<Object>, 4> slotObjs;
  std::array<SLOTDATA, 4> sloData;

  void SetModeInit(EGameModeType mode);
  void SetWeaponData(const Inventory::Set& weapons, const std::vector<Inventory::Set>& sets);
  void SetBulletCount(const Weapon& weapon, int index);
  void OnClick_WeaponTap(int index, const Weapon* weapon);
  void ChangeWeaponSet(int set);
  void AppearChangeBtn(bool active);  // offers the other sets
  void OpenSets(bool open);
  void OnClick_WeaponSlotPop();
  void InitSlotPopup();  // shows the contents of all sets
  void OnClick_ChangeWeaponSet(int set);

  void Started() override;
  void Frame() override;

 private:
  using Names = std::array<std::string, Inventory::SlotCount>;
  void ShowGun(size_t slot, const Weapon* weapon);
  void ShowGrenade(size_t slot, const Weapon* weapon);
  void ShowSet(size_t set);
  void MarkSet();
  bool Owns(int set) const;

  EGameModeType mode = EGameModeType::INVALID_MODE_TYPE;
  std::vector<Names> sets;
  int current = 0;
};
