#include "game/lobby/possessions/equipment.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/app/preferences.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/sort_lobby_ui_item.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/texts.h"
#include "game/lobby/possessions/possession.h"
#include "game/lobby/possessions/texts.h"
#include "messages/web_item.h"

using UserInfo::MutableUser, UserInfo::User;

namespace {
equipType PartOf(int serial) {
  const XQ_ITEM* item = User().xq_item.Find(serial);
  return item ? ::EquipTypeOf(item->itemcode) : equipType::None;
}
}  // namespace

// ---- weapon sets

int Equipment::SetContaining(int serial, int preferred) {
  const std::vector<XQ_WARE>& sets = User().xq_ware;
  const auto has = [&](const XQ_WARE& set) {
    return serial && std::any_of(XQ_WARE::displayOrder.begin(), XQ_WARE::displayOrder.end(),
                                 [&](auto place) { return set.iware[place] == serial; });
  };
  if (size_t(preferred) < sets.size() && has(sets[size_t(preferred)])) return preferred;
  return int(sets.rend() - std::find_if(sets.rbegin(), sets.rend(), has)) - 1;
}

std::string Equipment::SetName(int set) {
  return UIUtil::GetLanguageText(Texts::weaponSet, {std::string(1, char('A' + set))});
}

const XQ_ITEM* Equipment::WeaponInSameSlot(const std::string& weapon) {
  const auto place = WeaponOf(weapon).place;
  const auto set = size_t(User().nowViewWeaponType);
  if (!place || set >= User().xq_ware.size()) return nullptr;
  return User().xq_item.Find(User().xq_ware[set].iware[*place]);
}

static std::string PreferenceName() { return "WeaponSet_" + User().platform_id; }
void Equipment::ChooseSet(int set) {
  MutableUser().weaponType = MutableUser().nowViewWeaponType = set;
  Preferences::SetInt(PreferenceName(), set);
}
void Equipment::RestoreChosenSet() {
  const int last = Preferences::Int(PreferenceName());
  MutableUser().weaponType = MutableUser().nowViewWeaponType = size_t(last) < User().xq_ware.size() ? last : 0;
}

void Equipment::UpdateWeaponSetCount() {
  std::vector<XQ_WARE>& sets = MutableUser().xq_ware;
  if (User().xq_webitem.Has(WebItem::ExtraWeaponSets)) {
    sets.resize(std::max<size_t>(sets.size(), 4));
  } else if (sets.size() > 2) {
    sets.resize(2);
    if (User().weaponType >= 2) ChooseSet(0);
    Log::Line("Delete Type C,D");
  }
  for (size_t set = 2; set < sets.size(); ++set)
    for (auto place : XQ_WARE::displayOrder)
      if (XQ_WARE::IsInAllSets(place)) sets[set].iware[place] = sets[0].iware[place];
}

void Equipment::RemoveMissingWeapons() {
  if (User().xq_item.IsEmpty()) return;  // the item list hasn't arrived yet
  for (XQ_WARE& set : MutableUser().xq_ware)
    for (auto place : XQ_WARE::displayOrder)
      if (const XQ_ITEM* weapon = User().xq_item.Find(set.iware[place]); !weapon || weapon->duration < 0)
        set.iware[place] = 0;
}

std::optional<Equipment::Refusal> Equipment::Arm(int serial, size_t set, bool forSnipers) {
  std::vector<XQ_WARE>& sets = MutableUser().xq_ware;
  const XQ_ITEM* weapon = User().xq_item.Find(serial);
  const WeaponRow kind = weapon ? WeaponOf(weapon->itemcode) : WeaponRow();
  if (weapon && weapon->duration <= 0) return Refusal{Texts::wornOut, Texts::repairFirst};
  if (!kind.place || set >= sets.size()) return {};
  const auto place = *kind.place;

  if (kind.IsThrown()) {
    const int now = sets[0].iware[place] == serial ? 0 : serial;
    for (XQ_WARE& each : sets) each.iware[place] = now;
    return {};
  }
  int& held = sets[set].iware[place];
  if (held == serial) {
    held = 0;
    return {};
  }
  for (size_t other = 0; other < sets.size(); ++other)
    if (sets[other].iware[place] == serial)
      return Refusal{Texts::notice, UIUtil::GetLanguageText(Texts::inOtherSet, {std::string(1, char('A' + other))})};
  if (forSnipers && place == XQ_WARE::Main && kind.group != WeaponGroup::Sniper)
    return Refusal{Texts::notice, Texts::notForSnipers};
  held = serial;
  return {};
}

// ---- clothes

// Some trousers reach the ground and exclude shoes.
static bool CoversFeet(int serial) {
  constexpr std::string_view all[] = {"ranger pants",        "xq ranger pants", "pig king pants",
                                      "2019 pig king pants", "safari pants",    "safari explorer pouch"};
  const XQ_ITEM* item = User().xq_item.Find(serial);
  return item && std::find(std::begin(all), std::end(all), LowerCase(Possession::Of(*item).Name())) != std::end(all);
}

bool Equipment::Wears(int serial) {
  const XQ_CHARACTER* own = User().MainCharacter();
  return own && serial && std::any_of(own->equip_status.begin(), own->equip_status.end(), [&](int64_t worn) {
           return int(worn) == serial;
         });
}

std::vector<WornItems> Equipment::Worn() {
  std::vector<WornItems> all;
  for (const XQ_CHARACTER& character : User().xq_character) all.push_back({character.ig_usn, character.equip_status});
  return all;
}

void Equipment::Wear(int serial) {
  XQ_CHARACTER* own = MutableUser().MainCharacter();
  if (!own || !User().xq_item.Has(serial)) return;
  auto& worn = own->equip_status;
  const equipType part = PartOf(serial);
  const auto takeOff = [&](auto which) {
    for (int64_t& one : worn)
      if (int(one) && which(int(one))) one = 0;
  };
  if (Wears(serial)) {
    takeOff([&](int one) { return one == serial; });
  } else {
    takeOff([&](int one) { return !User().xq_item.Has(one); });
    auto place =
        std::find_if(worn.begin(), worn.end(), [&](int64_t one) { return int(one) && PartOf(int(one)) == part; });
    if (place == worn.end()) place = std::find(worn.begin(), worn.end(), 0);
    if (place != worn.end()) *place = serial;
  }
  if (part == equipType::Foot) takeOff(CoversFeet);
  if (part == equipType::Leg && std::any_of(worn.begin(), worn.end(), [](int64_t one) { return CoversFeet(int(one)); }))
    takeOff([](int one) { return PartOf(one) == equipType::Foot; });
  MutableUser().CopyEquippedItems();
}
