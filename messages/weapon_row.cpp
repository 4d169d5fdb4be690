#include "messages/weapon_row.h"

static std::optional<XQ_WARE::Slot> PlaceOf(int slot, WeaponGroup group) {
  switch (slot) {
    case 0:
      return XQ_WARE::Main;
    case 1:
      return XQ_WARE::Second;
    case 2:
      return XQ_WARE::Melee;
    case 3:
      if (group == WeaponGroup::Grenade) return XQ_WARE::Grenade;
      if (group == WeaponGroup::Grenade1) return XQ_WARE::Smoke;
      if (group == WeaponGroup::Grenade2) return XQ_WARE::Flash;
  }
  return {};
}

WeaponRow WeaponRow::Of(const CsvTable::Row& row) {
  const auto group = WeaponGroup(row.Int("GROUP"));
  return {
      uint16_t(row.Int("CID")), row.Text("ITEMCODE"),   row.Text("NAME"), group, PlaceOf(row.Int("SLOT", -1), group),
      row.Int("DAMAGE"),        row.Int("firing_rate"), row.Int("ROUND")};
}
