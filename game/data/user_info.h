#pragma once
#include "game/data/enums.h"
#include "game/engine.h"
#include "game/messages/clans.h"
#include "game/messages/find.h"
#include "game/messages/records.h"
#include "game/messages/room_records.h"

// Everything that the client knows of the player who signed in: filled by the servers' messages, read by the screens
// and by the match. Built anew at every sign-in; nothing of it is stored on the device.

struct XQ_Friend {
  std::string nickname;
  int16_t state = 0;  // 0 offline
  uint8_t server_id = 0, channel_id = 0;
  uint16_t room_id = 0;
  int rank = 0, emblem_id = 0, emblem_effect = 0, title_id = 0, title_effect = 0;
  std::string friend_facebook_uid;
  int nCode = 0;
  std::string friend_clanid;
};

struct LobbyUserData {
  bool login_client_loading = false;
  int my_usn = 0;
  uint16_t my_server = 0;
  eGameServerType my_server_type = eGameServerType::Normal;
  uint8_t my_channel = 0;
  CHANNEL_TYPE my_channel_type = CHANNEL_TYPE::CT_GENERAL;
  std::string color_codename;
  uint16_t id = 0;  // inside the channel
  std::string nick;
  int rank = 0;
  int fg_usn = 0;  // the main character; below 0: none
  int salary = 0;  // the money called SP
  int clan_coin = 0;
  uint32_t sp_coin = 0, cash_coin = 0, supplybox_key = 0, supplybox_coin = 0;
  std::string clan_id, clan_name;
  GradeInClan clan_in_grade = GradeInClan::GRADE_NOCLAN;
  int nCode = 0;
  int cash = 0;
  std::string User_email;
  int current_emblem_define_id = 0, current_title_define_id = 0;
  PlatformType platform_type = PlatformType::PC;
  std::string platform_id;
  bool session_server_connect = false;
  uint16_t loginserver_id = 0;
  std::vector<XQ_WARE> xq_ware;
  OrderedMap<int, XQ_ITEM> xq_item;  // by serial
  std::vector<XQ_EMBLEM> xq_emblem;
  std::vector<XQ_TITLE> xq_title;
  OrderedMap<uint32_t, XQ_WEBITEM_DATA> xq_webitem;
  std::vector<int> month_packages;  // those that run, by their ITEMID
  std::vector<XQ_CHARACTER> xq_character;
  OrderedMap<uint16_t, XQ_CHANNELUSER> xq_channeluser;
  OrderedMap<std::string, XQ_Friend> xq_friend, xq_request_friend;
  int weaponType = 0;         // the weapon set in use
  int nowViewWeaponType = 0;  // the one last looked at
  std::string webShopId;

  bool HasClan() const { return clan_in_grade > GradeInClan::GRADE_AWAITER; }  // who has only asked to join has none
  XQ_CHARACTER* MainCharacter() { return FindBy(xq_character, &XQ_CHARACTER::ig_usn, fg_usn); }
  const XQ_CHARACTER* MainCharacter() const { return FindBy(xq_character, &XQ_CHARACTER::ig_usn, fg_usn); }
  bool IsLastMain(const XQ_ITEM& weapon) const;  // with which he can fight
  void Dress();  // gives each character copies of the items it wears, once both are known
  void Init();   // for a new sign-in; what belongs to the device and the platform stays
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
  uint16_t room_id = 0;
  uint8_t max_user_count = 0;
  Room_Info::Status room_status = Room_Info::Waiting;
  bool success_played_game = false;
  std::string quickmatch_captin_nick;
  bool isquick_match = false;
  bool isKicked = false;  // out of a match: the lobby tells it
  OrderedMap<uint16_t, XQ_GAMEROOM_USERINFO> room_userdata;

  XQ_GAMEROOM_USERINFO* Find(uint16_t user) { return room_userdata.Find(user); }
  bool Observes(size_t pos) const { return observer && pos >= firstObserver; }
  void Init();
};

// Whoever comes back into the room is not ready yet, except for the captain, who always is.
inline StatusType StatusOnReturn(const XQ_GAMEROOM_USERINFO& member) {
  return member.captain ? StatusType::Ready : StatusType::None;
}

struct ClanData : OwnClanNotice {
  OrderedMap<std::string, ClanMemberItem> clan_member;     // by nickname
  OrderedMap<std::string, ClanMemberKDAItem> clan_record;  // theirs
};

namespace UserInfo {
const LobbyUserData& User();
LobbyUserData& Change();  // the same, for those who keep it: handlers, and where the player chooses
GameRoomData& Room();
ClanData& Clan();
inline uint16_t GameID = 0;  // the player in the current match
}  // namespace UserInfo
