#pragma once
#include "engine/core/type.h"
#include "messages/weapon_row.h"

ENUM(weaponType, int, None, AssaultRifle, SniperRifle, MachineGun, SecondaryWeapon, MeleeWeapon, ThrowingWeapon)
ENUM(equipType, int, None, Character, Head, Face, Chest, Arm, Leg, Foot, Accessory, Suit, Mask)

// Maps the codes in the tables to the categories by which the inventory and the shops sort.
struct Sort_LobbyUIItem {
  static weaponType GetWeaponType(int group, int slot);  // columns of Weapon
  static equipType GetEquitType(int CHR_ITEM);           // column of Equipitems
};
equipType EquipTypeOf(const std::string& costume);  // the slot in which it is worn

WeaponRow WeaponOf(const std::string& code);  // empty if the code is unknown
weaponType WeaponTypeOf(const CsvTable::Row& weapon);
weaponType WeaponTypeOf(const std::string& weapon);
