/*
 * Holds the account, room and clan state as single objects created on first use, and resets them.
 * User() and MutableUser() return the same object, so a reference obtained earlier sees later
 * changes, including those made by Init().
 */
#include "game/common/data/user_info.h"

#include <algorithm>

#include "game/common/data/clan_data.h"
#include "game/common/data/sort_lobby_ui_item.h"
#include "messages/supply_box.h"

LobbyUserData& UserInfo::MutableUser() {
  static LobbyUserData user;
  return user;
}
const LobbyUserData& UserInfo::User() { return MutableUser(); }
GameRoomData& UserInfo::Room() {
  static GameRoomData room;
  return room;
}
ClanData& UserInfo::Clan() {
  static ClanData clan;
  return clan;
}

bool LobbyUserData::CanOpenSupplyBox() const { return supplybox_key >= SupplyBoxUseReq::keys; }
bool LobbyUserData::IsOnlyMainWeapon(const XQ_ITEM& weapon) const {
  const auto isMain = [](const XQ_ITEM& item) { return WeaponOf(item.itemcode).place == XQ_WARE::Main; };
  return isMain(weapon) && std::none_of(xq_item.begin(), xq_item.end(), [&](auto& entry) {
           // Another main weapon counts only if it has durability left and is permanent; the
           // weapon itself is skipped by serial number.
           return entry.first != weapon.iasn && entry.second.duration > 0 && entry.second.timeleft >= permanentDays &&
                  isMain(entry.second);
         });
}
void LobbyUserData::CopyEquippedItems() {
  for (XQ_CHARACTER& character : xq_character) {
    // Cleared first, so that a repeated call doesn't duplicate items. The entries are copies:
    // later changes to xq_item don't reach them until the next call.
    character.character_equip_item.clear();
    for (int64_t worn : character.equip_status) {
      // The cast keeps the lower half: 0x200000007 becomes serial number 7.
      const int serial = int(worn);  // the upper 32 bits hold something else
      if (const XQ_ITEM* item = xq_item.Find(serial)) character.character_equip_item.push_back(*item);
    }
  }
}
// Everything not copied into `fresh` falls back to its default, so a new field that must survive a
// sign-in has to be added here.
void LobbyUserData::Init() {
  LobbyUserData fresh;
  fresh.my_usn = my_usn;
  fresh.my_server = my_server;
  fresh.my_server_type = my_server_type;
  fresh.my_channel_type = my_channel_type;
  fresh.User_email = std::move(User_email);
  fresh.platform_type = platform_type;
  fresh.platform_id = std::move(platform_id);
  fresh.session_server_connect = session_server_connect;
  fresh.loginserver_id = loginserver_id;
  fresh.nowViewWeaponType = nowViewWeaponType;
  // Nickname colour, coins and shop data belong to the previous account and are reset.
  *this = std::move(fresh);
}

void GameRoomData::Init() {
  const bool observed = isObserverUI;
  *this = {};
  // Set after the reset, which would otherwise leave map 0.
  map = 57;
  isObserverUI = observed;
}
