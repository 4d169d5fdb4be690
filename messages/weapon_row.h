#pragma once
#include <optional>

#include "messages/csv_table.h"
#include "messages/records.h"

// The column GROUP of the weapon table.
enum class WeaponGroup : int32_t {
  None,
  Knife = 111,
  Pistol,
  ShotGun,  // two-handed ones are main weapons, small ones secondary weapons
  SMG,
  Rifle,
  SW,
  Sniper,
  RPG,
  Grenade,
  MachineGun,
  Grenade1,  // smoke
  Grenade2,  // flashes
};

constexpr size_t PelletsOf(WeaponGroup group) { return group == WeaponGroup::ShotGun ? 10 : 1; }  // per shot

// Weapon data shared by client and servers: one row of content/CSV/Weapon.csv.
struct WeaponRow {
  uint16_t id = 0;  // CID
  std::string code, name;
  WeaponGroup group = WeaponGroup::None;
  std::optional<XQ_WARE::Slot> place;            // in a weapon set; nullopt if it fits into none
  int damage = 0, shotsAMinute = 0, rounds = 0;  // rounds: magazine size

  static WeaponRow Of(const CsvTable::Row& row);

  // Only these wear out.
  bool IsGun() const { return place == XQ_WARE::Main || place == XQ_WARE::Second; }
  bool IsThrown() const { return place && XQ_WARE::IsInAllSets(*place); }
};
