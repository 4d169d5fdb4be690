#include "game/ground/data/sort_lobby_ui_item.h"

#include "game/ground/data/csv_manager.h"

equipType PartOf(const std::string& costume) {
  return Sort_LobbyUIItem::GetEquitType(
      CSVManager::Instance().GetIntItem(CSVList::Equipitems, "ITEMCODE", costume, "CHR_ITEM"));
}

weaponType Sort_LobbyUIItem::GetWeaponType(int group, int slot) {
  using enum weaponType;
  switch (group) {
    case 113:  // held with both hands or with one
      return slot == 0 ? AssaultRifle : slot == 1 ? SecondaryWeapon : None;
    case 114:
    case 115:
      return AssaultRifle;
    case 112:
      return SecondaryWeapon;
    case 116:
    case 120:
      return MachineGun;
    case 117:
      return SniperRifle;
    case 111:
      return MeleeWeapon;
    case 119:
    case 121:
    case 122:
      return ThrowingWeapon;
    default:
      return None;
  }
}

equipType Sort_LobbyUIItem::GetEquitType(int CHR_ITEM) {
  using enum equipType;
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
