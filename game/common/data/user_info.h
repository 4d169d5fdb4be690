#pragma once
#include "game/engine.h"
#include "messages/find.h"
#include "messages/records.h"
#include "messages/room_records.h"

// Everything the client knows about the signed-in player: written by message handlers, read by the screens and the
// match. Reset at every sign-in; nothing is stored on the device.

struct XQ_Friend {
  std::string nickname;
  int16_t state = 0;  // 0 = offline
  uint8_t server_id = 0, channel_id = 0;
  uint16_t room_id = 0;
  int rank = 0, emblem_id = 0, emblem_effect = 0, title_id = 0, title_effect = 0;
  std::string friend_facebook_uid;
  int nCode = 0;
  std::string friend_clanid;
};

struct LobbyUserData {
  // Account and sign-in.
  int my_usn = 0;
  PlatformType platform_type = PlatformType::PC;
  std::string platform_id, User_email, webShopId;
  uint16_t loginserver_id = 0;
  bool session_server_connect = false;
  bool login_client_loading = false;

  // Location.
  uint16_t my_server = 0;
  eGameServerType my_server_type = eGameServerType::Normal;
  uint8_t my_channel = 0;
  CHANNEL_TYPE my_channel_type = CHANNEL_TYPE::CT_GENERAL;
  uint16_t id = 0;  // user id inside the channel
  OrderedMap<uint16_t, XQ_CHANNELUSER> xq_channeluser;

  // Public profile.
  std::string nick, color_codename;
  int rank = 0, nCode = 0;
  int current_emblem_define_id = 0, current_title_define_id = 0;
  std::string clan_id, clan_name;
  GradeInClan clan_in_grade = GradeInClan::GRADE_NOCLAN;
  OrderedMap<std::string, XQ_Friend> xq_friend, xq_request_friend;

  // Money. `salary` is the currency SP.
  int salary = 0, cash = 0, clan_coin = 0;
  int earnedSp = 0, earnedPoints = 0;  // earned in matches; the lobby's home hasn't shown them being added yet
  int spInstead = 0;                   // of prizes that the player owned already; no screen has shown it yet
  uint32_t sp_coin = 0, cash_coin = 0, supplybox_key = 0, supplybox_coin = 0;

  // Pending notifications, marked in the lobby's top bar.
  int letters = 0;
  bool attendanceWaits = false, missionsWait = false, passWaits = false, requestsWait = false;

  // Possessions.
  OrderedMap<int, XQ_ITEM> xq_item;  // by serial number
  OrderedMap<uint32_t, XQ_WEBITEM_DATA> xq_webitem;
  std::vector<int> month_packages;  // the active ones, by ITEMID
  std::vector<XQ_EMBLEM> xq_emblem;
  std::vector<XQ_TITLE> xq_title;
  std::vector<XQ_CHARACTER> xq_character;
  int fg_usn = 0;  // the main character; negative = none
  std::vector<XQ_WARE> xq_ware;
  int weaponType = 0;         // weapon set in use
  int nowViewWeaponType = 0;  // weapon set viewed last

  bool HasClan() const { return clan_in_grade > GradeInClan::GRADE_AWAITER; }  // false while a join request is pending
  bool CanOpenSupplyBox() const;  // according to the last key count from the servers
  bool HasNewRequests() const { return requestsWait && !xq_request_friend.IsEmpty(); }  // not seen yet
  XQ_CHARACTER* MainCharacter() { return FindBy(xq_character, &XQ_CHARACTER::ig_usn, fg_usn); }
  const XQ_CHARACTER* MainCharacter() const { return FindBy(xq_character, &XQ_CHARACTER::ig_usn, fg_usn); }
  bool IsOnlyMainWeapon(const XQ_ITEM& weapon) const;  // the only main weapon that the player can use
  void CopyEquippedItems();  // copies the equipped items into each character; call it once both are known
  void Init();               // for a new sign-in; keeps what belongs to the device and the platform
};

struct GameRoomData {
  EGameModeType room_type = EGameModeType::MODETYPE_SINGLE;
  uint8_t condition = 0;
  bool autoFire = false, intrude = false;
  uint8_t map = 0;
  bool teamswap = false;
  bool guelilla_eventroom = false;
  int event_exp = 0, event_sp = 0;
  bool observer = false, isObserverUI = false;
  bool invite_button_click = false;
  uint16_t room_id = 0;  // 0 = not in a room
  std::string room_name;
  uint8_t max_user_count = 0;
  Room_Info::Status room_status = Room_Info::Waiting;
  bool success_played_game = false;
  std::string quickmatch_captin_nick;
  bool isquick_match = false;
  bool isKicked = false;  // from a match; the lobby then shows a message
  OrderedMap<uint16_t, XQ_GAMEROOM_USERINFO> room_userdata;

  XQ_GAMEROOM_USERINFO* Find(uint16_t user) { return room_userdata.Find(user); }
  bool IsObserverSlot(size_t pos) const { return observer && pos >= firstObserver; }
  void Init();
};

// Members who come back into the room are not ready, except for the captain, who always is.
inline StatusType StatusOnReturn(const XQ_GAMEROOM_USERINFO& member) {
  return member.captain ? StatusType::Ready : StatusType::None;
}

struct ClanData;  // clan_data.h

namespace UserInfo {
const LobbyUserData& User();
LobbyUserData& MutableUser();  // writable; for message handlers and the player's own choices
GameRoomData& Room();
ClanData& Clan();
inline uint16_t GameID = 0;  // the player's id in the current match
}  // namespace UserInfo
