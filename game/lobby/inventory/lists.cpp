#include "game/lobby/inventory/lists.h"

#include <algorithm>
#include <tuple>

#include "game/common/data/csv_manager.h"
#include "game/lobby/possessions/equipment.h"

using UserInfo::User;

namespace {

struct Entry {
  Possession possession;
  std::string name;
  int inUse = unused, kind = 0;

  static constexpr int unused = 100, lastInUse = 99;
  bool operator<(const Entry& o) const { return std::tie(inUse, kind, name) < std::tie(o.inUse, o.kind, o.name); }
};
std::vector<Possession> Sorted(std::vector<Entry> entries) {
  std::stable_sort(entries.begin(), entries.end());
  std::vector<Possession> all;
  for (Entry& entry : entries) all.push_back(std::move(entry.possession));
  return all;
}

// Items of one type that have a name. `make` sets the entry's sort order, or returns false to leave it out.
template <class F>
std::vector<Possession> ListItems(ItemType type, F make) {
  std::vector<Entry> entries;
  for (const auto& [serial, item] : User().xq_item) {
    const Possession thing = Possession::Of(item);
    Entry entry{thing, thing.Name()};
    if (thing.type == type && !entry.name.empty() && make(entry)) entries.push_back(std::move(entry));
  }
  return Sorted(std::move(entries));
}

// The shop's category. Weapons that it doesn't sell go by their group, in which machine guns are rifles.
weaponType ShopTypeOf(const std::string& weapon) {
  const int type = CSVManager::Instance().GetIntItem(CSVList::WeaponShopList, "ITEMCODE", weapon, "TYPE");
  if (type >= int(weaponType::AssaultRifle) && type <= int(weaponType::ThrowingWeapon)) return weaponType(type);
  return WeaponTypeOf(weapon);
}
void PlaceWeapon(Entry& entry, weaponType kind, int shownSet) {
  const int set = Equipment::SetContaining(entry.possession.serial, shownSet);
  entry.kind = int(kind);
  if (set >= 0) entry.inUse = kind == weaponType::ThrowingWeapon ? Entry::lastInUse : set;  // all sets have the same
}

}  // namespace

std::vector<Possession> Lists::Weapons(weaponType kind, int shownSet) {
  return ListItems(ItemType::Weapon, [=](Entry& entry) {
    const weaponType its = ShopTypeOf(entry.possession.code);
    PlaceWeapon(entry, its, shownSet);
    return its != weaponType::None && (its == kind || kind == weaponType::None);
  });
}
std::vector<Possession> Lists::MainWeapons(int shownSet) {
  return ListItems(ItemType::Weapon, [=](Entry& entry) {
    PlaceWeapon(entry, ShopTypeOf(entry.possession.code), shownSet);
    return WeaponOf(entry.possession.code).place == XQ_WARE::Main;
  });
}
std::vector<Possession> Lists::Costumes(equipType part) {
  return ListItems(ItemType::Equipitems, [=](Entry& entry) {
    const equipType its = EquipTypeOf(entry.possession.code);
    const bool isLast = its == equipType::Face || its > equipType::Accessory;
    if (Equipment::Wears(entry.possession.serial)) entry.inUse = isLast ? Entry::lastInUse : int(its);
    return its == part || part == equipType::None;
  });
}
std::vector<Possession> Lists::Characters(std::optional<bool> girls) {
  std::vector<Entry> entries;
  for (const XQ_CHARACTER& one : User().xq_character) {
    const auto isGirl =
        CSVManager::Instance().GetStringItem(CSVList::Force, "DEFINEID", std::to_string(one.army), "GIRL");
    if (girls && isGirl != (*girls ? "1" : "0")) continue;
    entries.push_back({Possession::Of(one)});
    if (one.ig_usn == User().fg_usn) entries.back().inUse = 0;
  }
  return Sorted(std::move(entries));
}
std::vector<Possession> Lists::Items() {
  std::vector<Possession> all;
  for (const auto& [code, item] : User().xq_webitem)
    if (item.item_count) all.push_back(Possession::Of(item));
  return all;
}
