#pragma once
#include <optional>

#include "messages/csv_table.h"
#include "messages/records.h"

// The column GROUP of the table of weapons.
enum class WeaponGroup : int32_t {
  None,
  Knife = 111,
  Pistol,
  ShotGun,  // one for both hands is a main weapon, a small one a second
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

constexpr size_t PelletsOf(WeaponGroup group) { return group == WeaponGroup::ShotGun ? 10 : 1; }  // that a shot sends

// What client and servers know of a weapon alike: its row of content/CSV/Weapon.csv, and what follows from that.
struct WeaponRow {
  uint16_t id = 0;  // CID
  std::string code, name;
  WeaponGroup group = WeaponGroup::None;
  std::optional<XQ_WARE::Slot> place;            // in a weapon set; none: it fits into none
  int damage = 0, shotsAMinute = 0, rounds = 0;  // rounds: of a full magazine

  static WeaponRow Of(const CsvTable::Row& row);

  // Only these wear out.
  bool IsGun() const { return place == XQ_WARE::Main || place == XQ_WARE::Second; }
  bool IsThrown() const { return place && XQ_WARE::IsInAllSets(*place); }
};
