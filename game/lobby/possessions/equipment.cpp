#include "game/lobby/possessions/equipment.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/app/preferences.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "game/ground/data/csv_manager.h"
#include "game/ground/data/sort_lobby_ui_item.h"
#include "game/ground/scenes/util.h"
#include "game/ground/ui/texts.h"
#include "game/lobby/possessions/possession.h"
#include "game/lobby/possessions/texts.h"

using UserInfo::Change, UserInfo::User;

namespace {
int OfWeapon(const std::string& code, const char* column) {
  return CSVManager::Instance().GetIntItem(CSVList::Weapon, "ITEMCODE", code, column);
}

equipType PartOf(int serial) {
  const XQ_ITEM* item = User().xq_item.Find(serial);
  return item ? ::PartOf(item->itemcode) : equipType::None;
}
}  // namespace

// ---- weapon sets

std::optional<size_t> Equipment::PlaceOf(const std::string& weapon) {
  const int slot = OfWeapon(weapon, "SLOT");
  if (slot >= 0 && size_t(slot) < firstThrown) return size_t(slot);
  if (slot != int(firstThrown)) return {};
  const int group = OfWeapon(weapon, "GROUP");
  return group == 119   ? std::optional(firstThrown)
         : group == 121 ? firstThrown + 1
         : group == 122 ? firstThrown + 2
                        : std::optional<size_t>();
}

bool Equipment::WearsOut(const std::string& weapon) {
  const auto place = PlaceOf(weapon);
  return place && *place < firstThrown && places[*place] != XQ_WARE::Melee;
}
bool Equipment::IsForSnipers(const std::string& mainWeapon) {
  return Sort_LobbyUIItem::GetWeaponType(OfWeapon(mainWeapon, "GROUP"), 0) != weaponType::AssaultRifle;
}

int Equipment::SetWith(int serial, int preferred) {
  const std::vector<XQ_WARE>& sets = User().xq_ware;
  const auto has = [&](const XQ_WARE& set) {
    return serial && std::any_of(places.begin(), places.end(), [&](auto slot) { return set.iware[slot] == serial; });
  };
  if (size_t(preferred) < sets.size() && has(sets[size_t(preferred)])) return preferred;
  return int(sets.rend() - std::find_if(sets.rbegin(), sets.rend(), has)) - 1;
}

const XQ_ITEM* Equipment::InPlaceOf(const std::string& weapon) {
  const auto place = PlaceOf(weapon);
  const auto set = size_t(User().nowViewWeaponType);
  if (!place || set >= User().xq_ware.size()) return nullptr;
  return User().xq_item.Find(User().xq_ware[set].iware[places[*place]]);
}

static std::string NameOfChoice() { return "WeaponSet_" + User().platform_id; }
void Equipment::ChooseSet(int set) {
  Change().weaponType = Change().nowViewWeaponType = set;
  Preferences::SetInt(NameOfChoice(), set);
}
void Equipment::TakeUpLastSet() {
  const int last = Preferences::Int(NameOfChoice());
  Change().weaponType = Change().nowViewWeaponType = size_t(last) < User().xq_ware.size() ? last : 0;
}

void Equipment::CountWeaponSets() {
  constexpr uint32_t extraSets = 1017;
  std::vector<XQ_WARE>& sets = Change().xq_ware;
  if (User().xq_webitem.Has(extraSets)) {
    sets.resize(std::max<size_t>(sets.size(), 4));
  } else if (sets.size() > 2) {
    sets.resize(2);
    if (User().weaponType >= 2) ChooseSet(0);
    Log::Line("Delete Type C,D");
  }
  for (size_t set = 2; set < sets.size(); ++set)
    for (size_t place = firstThrown; place < places.size(); ++place)
      sets[set].iware[places[place]] = sets[0].iware[places[place]];
}

void Equipment::PutDownWhatIsGone() {
  if (User().xq_item.IsEmpty()) return;  // the list has not come
  for (XQ_WARE& set : Change().xq_ware)
    for (auto slot : places)
      if (const XQ_ITEM* weapon = User().xq_item.Find(set.iware[slot]); !weapon || weapon->duration < 0)
        set.iware[slot] = 0;
}

std::optional<Equipment::Refusal> Equipment::Arm(int serial, size_t set, bool forSnipers) {
  std::vector<XQ_WARE>& sets = Change().xq_ware;
  const XQ_ITEM* weapon = User().xq_item.Find(serial);
  const auto place = weapon ? PlaceOf(weapon->itemcode) : std::nullopt;
  if (weapon && weapon->duration <= 0) return Refusal{Texts::wornOut, Texts::repairFirst};
  if (!place || set >= sets.size()) return {};
  const auto slot = places[*place];

  if (*place >= firstThrown) {
    const int now = sets[0].iware[slot] == serial ? 0 : serial;
    for (XQ_WARE& each : sets) each.iware[slot] = now;
    return {};
  }
  int& held = sets[set].iware[slot];
  if (held == serial) return held = 0, std::nullopt;
  for (size_t other = 0; other < sets.size(); ++other)
    if (sets[other].iware[slot] == serial)
      return Refusal{Texts::notice, UIUtil::GetLanguageText(Texts::inOtherSet, {std::string(1, char('A' + other))})};
  if (forSnipers && slot == XQ_WARE::Main && !IsForSnipers(weapon->itemcode))
    return Refusal{Texts::notice, Texts::notForSnipers};
  held = serial;
  return {};
}

// ---- clothes

// Some trousers reach down to the ground: no shoes go with them.
static bool LeavesNoRoomForShoes(int serial) {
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
  XQ_CHARACTER* own = Change().MainCharacter();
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
  if (part == equipType::Foot) takeOff(LeavesNoRoomForShoes);
  if (part == equipType::Leg &&
      std::any_of(worn.begin(), worn.end(), [](int64_t one) { return LeavesNoRoomForShoes(int(one)); }))
    takeOff([](int one) { return PartOf(one) == equipType::Foot; });
  Change().Dress();
}
