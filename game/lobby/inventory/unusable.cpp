#include "game/lobby/inventory/unusable.h"

#include <algorithm>

#include "game/common/data/sort_lobby_ui_item.h"
#include "game/common/data/tutorial.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/lobby/possessions/equipment.h"
#include "messages/account.h"

static void TakeOffLostClothes(LobbyUserData& user) {
  for (XQ_CHARACTER& character : user.xq_character)
    for (int64_t& worn : character.equip_status) {
      const int serial = int(worn);  // the upper half is unused
      if (!serial || user.xq_item.Has(serial)) continue;
      std::erase_if(character.character_equip_item, [&](const XQ_ITEM& item) { return item.iasn == serial; });
      worn = 0;
    }
}

void RemoveTimeleftZeroItem() {
  LobbyUserData& user = UserInfo::MutableUser();
  if (user.xq_item.IsEmpty()) return;  // the list hasn't arrived yet; don't unequip everything
  TakeOffLostClothes(user);
  Equipment::UpdateWeaponSetCount();
  Equipment::RemoveMissingWeapons();

  for (int* shown : {&user.current_title_define_id, &user.current_emblem_define_id})
    if (*shown < 0 || *shown > 10000) *shown = 0;

  if (user.MainCharacter()) Send(SaveBasicCharacterInDbReq{user.fg_usn});
  if (!user.xq_character.empty()) Send(SaveCharacterDataInDbReq{Equipment::Worn()});
}

// If the main weapon is worn out, the player goes on with another one until it is repaired: with a set that has one, or
// with a weapon that is in no set.
static void ReplaceWornOutWeapon(LobbyUserData& user) {
  std::vector<XQ_WARE>& sets = user.xq_ware;
  const auto hasMainWeapon = [](const XQ_WARE& set) { return set.iware[XQ_WARE::Main] > 0; };
  const size_t chosen = size_t(user.weaponType) < sets.size() ? size_t(user.weaponType) : 0;
  if (hasMainWeapon(sets[chosen])) return;
  const auto other = std::find_if(sets.begin(), sets.end(), hasMainWeapon);
  if (other != sets.end()) return Equipment::ChooseSet(int(other - sets.begin()));
  for (const auto& [serial, item] : user.xq_item)
    if (item.duration > 0 && item.timeleft > 0 && WeaponOf(item.itemcode).place == XQ_WARE::Main)
      sets[chosen].iware[XQ_WARE::Main] = serial;
}

void WeaponDurationCheck() {
  LobbyUserData& user = UserInfo::MutableUser();
  if (Tutorial::IsTutorial() || user.xq_ware.empty()) return;
  for (XQ_WARE& set : user.xq_ware)
    for (auto slot : {XQ_WARE::Main, XQ_WARE::Second})
      if (const XQ_ITEM* weapon = user.xq_item.Find(set.iware[slot]); weapon && weapon->duration == 0)
        set.iware[slot] = 0;
  ReplaceWornOutWeapon(user);
  Send(SaveWareDataInDbReq{user.xq_ware});
  Send(ChangeWareTypeReq{uint8_t(user.weaponType)});
}
