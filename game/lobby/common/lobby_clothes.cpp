#include "game/lobby/common/lobby_clothes.h"

#include "engine/animation/animator.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/user_info.h"
#include "game/lobby/common/lobby_character.h"
#include "game/match/characters/wardrobe.h"

static Ref<Equip3> LobbyBody() {
  const Ref<Object> body = LobbyCharacter::Instance()->characterObj;
  return body ? body->Get<Equip3>() : nullptr;
}

void SetLobbyCloth(const std::vector<std::string>& itemcodes) {
  if (const Ref<Equip3> body = LobbyBody()) EquipManager::SetCloth(*body, itemcodes);
}
void SetLobbyWeapon(const std::string& itemcode) {
  if (const Ref<Equip3> body = LobbyBody()) EquipManager::SetWeapon(*body, itemcode);
}
void SetLobbyOrigin(bool isShopOff) {
  const XQ_CHARACTER* own = UserInfo::User().MainCharacter();
  if (!own) return;
  const auto name =
      CSVManager::Instance().GetStringItem(CSVList::CharacterShopList, "CID", std::to_string(own->army), "NAME");
  LobbyCharacter::Instance()->SpawnCharacter(name.value_or(""), isShopOff);
}

Steps MakeLobbyBody(const std::string& character) {
  Steps steps = Wardrobe::Read(character);
  for (const char* motions : {"animations/Body", "animations/Lobby"})
    steps.push_back([motions] { AssetCache::Load<StateMachine>(motions); });
  steps.push_back([character] { LobbyCharacter::Instance()->CreateCharacter(character); });
  for (const std::string& item : GetLobbyCloth())
    steps.push_back([item] {
      if (const Ref<Equip3> body = LobbyBody()) Wardrobe::PiecesOf(*body, {&item, 1}, "ITEMCODE");
    });
  steps.push_back([] { SetLobbyWeapon(); });
  return steps;
}
std::vector<std::string> GetLobbyCloth() {
  std::vector<std::string> out;
  if (const XQ_CHARACTER* own = UserInfo::User().MainCharacter())
    for (const XQ_ITEM& item : own->character_equip_item) out.push_back(item.itemcode);
  return out;
}
std::string GetLobbyWeapon() {
  const LobbyUserData& user = UserInfo::User();
  const auto set = size_t(user.weaponType <= 3 ? std::max(0, user.nowViewWeaponType) : 0);
  if (set >= user.xq_ware.size()) return "";
  const XQ_ITEM* item = user.xq_item.Find(user.xq_ware[set].iware[XQ_WARE::Main]);
  return item && item->duration ? item->itemcode : "";
}
