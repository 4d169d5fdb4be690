/*
 * Looks up items by code in the Weapon and Equipitems tables and reduces their numeric columns to
 * sorting categories. The free functions do the table lookup, and the two static methods hold the
 * mapping, which works on plain numbers without any table.
 */
#include "game/common/data/sort_lobby_ui_item.h"

#include "game/common/data/csv_manager.h"

equipType EquipTypeOf(const std::string& costume) {
  return Sort_LobbyUIItem::GetEquitType(
      CSVManager::Instance().GetIntItem(CSVList::Equipitems, "ITEMCODE", costume, "CHR_ITEM"));
}

WeaponRow WeaponOf(const std::string& code) {
  const auto row = CSVManager::Instance().Find(CSVList::Weapon, "ITEMCODE", code);
  return row ? WeaponRow::Of(*row) : WeaponRow();
}
weaponType WeaponTypeOf(const CsvTable::Row& weapon) {
  return Sort_LobbyUIItem::GetWeaponType(weapon.Int("GROUP"), weapon.Int("SLOT"));
}
weaponType WeaponTypeOf(const std::string& weapon) {
  const auto row = CSVManager::Instance().Find(CSVList::Weapon, "ITEMCODE", weapon);
  // An unknown code gives None, just like a known weapon whose group has no category.
  return row ? WeaponTypeOf(*row) : weaponType::None;
}

weaponType Sort_LobbyUIItem::GetWeaponType(int group, int slot) {
  using enum weaponType;
  switch (WeaponGroup(group)) {
    case WeaponGroup::ShotGun:
      // Shotguns are the only group for which the slot matters: slot 0 sorts with the assault
      // rifles, slot 1 with the secondary weapons.
      return slot == 0 ? AssaultRifle : slot == 1 ? SecondaryWeapon : None;
    case WeaponGroup::SMG:
    case WeaponGroup::Rifle:
      return AssaultRifle;
    case WeaponGroup::Pistol:
      return SecondaryWeapon;
    case WeaponGroup::SW:
    case WeaponGroup::MachineGun:
      return MachineGun;
    case WeaponGroup::Sniper:
      return SniperRifle;
    case WeaponGroup::Knife:
      return MeleeWeapon;
    case WeaponGroup::Grenade:
    case WeaponGroup::Grenade1:
    case WeaponGroup::Grenade2:
      return ThrowingWeapon;
    default:
      return None;
  }
}

equipType Sort_LobbyUIItem::GetEquitType(int CHR_ITEM) {
  using enum equipType;
  // Both ends are inclusive and no ranges overlap, so their order doesn't matter. For example, 7
  // lies in 6 to 8 and gives Face, while 9 lies in none and gives None.
  constexpr struct {
    int from, to;
    equipType type;
  } ranges[] = {{0, 1, Head},    {5, 5, Head},      {212, 212, Head},    {6, 8, Face},  {213, 213, Face},
                {11, 13, Chest}, {121, 124, Chest}, {210, 210, Chest},   {16, 17, Arm}, {19, 19, Arm},
                {250, 255, Leg}, {26, 27, Foot},    {31, 35, Accessory}, {81, 83, Suit}};
  for (auto& range : ranges)
    if (CHR_ITEM >= range.from && CHR_ITEM <= range.to) return range.type;
  return None;
}
