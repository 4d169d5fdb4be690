#include "game/inventory/entry_sweeps.h"

#include "engine/core/log.h"
#include "game/frame/user_info.h"
#include "game/lobby/tutorial.h"
#include "game/messages/account.h"
#include "game/network/game_net.h"

namespace {
constexpr size_t slots[] = {0, 5, 13, 10, 11, 12};  // main, second and melee weapon, grenade, smoke, flash
constexpr uint32_t extraSets = 1017;                // the item that gives two more weapon sets

void TakeOffLostClothes(LobbyUserData& user) {
  for (XQ_CHARACTER& character : user.xq_character)
    for (int64_t& worn : character.equip_status) {
      const int serial = int(worn);  // the upper half is nobody's
      if (!serial || user.xq_item.Has(serial)) continue;
      std::erase_if(character.character_equip_item, [&](const XQ_ITEM& item) { return item.iasn == serial; });
      worn = 0;
    }
}
void CountWeaponSets(LobbyUserData& user) {
  auto& sets = user.xq_ware;
  const bool owned = user.xq_webitem.Has(extraSets);
  if (owned && sets.size() <= 2) sets.resize(sets.size() + 2);
  if (sets.size() <= 2) return;
  if (!owned) {
    sets.resize(sets.size() - 2);
    Log::Line("Delete Type C,D");
    return;
  }
  for (size_t set = 2; set < sets.size(); ++set)
    for (size_t slot : {10, 11, 12}) sets[set].iware[slot] = sets[0].iware[slot];
}
}  // namespace

void RemoveTimeleftZeroItem() {
  LobbyUserData& user = UserInfo::User();
  TakeOffLostClothes(user);
  CountWeaponSets(user);
  for (XQ_WARE& set : user.xq_ware)
    for (size_t slot : slots)
      if (!user.xq_item.Has(set.iware[slot])) set.iware[slot] = 0;

  for (int* shown : {&user.current_title_define_id, &user.current_emblem_define_id})
    if (*shown < 0 || *shown > 10000) *shown = 0;

  if (user.fg_usn >= 0) Send(SaveBasicCharacterInDbReq{user.fg_usn});
  if (user.xq_character.empty()) return;
  SaveCharacterDataInDbReq save;
  for (const XQ_CHARACTER& character : user.xq_character) save.characters.push_back({character.ig_usn, character.equip_status});
  Send(save);
}

void WeaponDurationCheck() {
  LobbyUserData& user = UserInfo::User();
  if (Tutorial::IsTutorial() || user.xq_ware.empty()) return;
  for (XQ_WARE& set : user.xq_ware)
    for (size_t slot : {0, 5})
      if (const XQ_ITEM* weapon = user.xq_item.Find(set.iware[slot]); weapon && weapon->duration == 0) set.iware[slot] = 0;
  Send(SaveWareDataInDbReq{user.xq_ware});
}
