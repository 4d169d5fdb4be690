#pragma once
#include "messages/identifiers.h"
#include "messages/packet.h"
#include "messages/room_records.h"

// From a room to its match and back.

struct GameStartReq {
  static constexpr auto id = XQ_GAMESTART_REQ;
  FIELDS()
};

struct GameStartAck {
  static constexpr auto id = XQ_GAMESTART_ACK;
  bool started = false;
  EGameModeType mode = EGameModeType::MODETYPE_SINGLE;
  FIELDS(started, mode)
};

// Joins a match in progress.
struct IntrusionModeReq {
  static constexpr auto id = XQ_INTRUSIONMODE_REQ;
  FIELDS(Skipped<uint16_t>(), Skipped<uint8_t>())
};

struct IntrusionModeAck {
  static constexpr auto id = XQ_INTRUSIONMODE_ACK;
  enum Result : uint8_t { Joined, TooLate = 8 };
  Result result = Joined;
  FIELDS(result)
};

struct GameRoomStatusNotice {
  static constexpr auto id = XQ_GAMEROOMSTATUS_NOTICE;
  Room_Info::Status status = Room_Info::Waiting;
  FIELDS(status)
};

// The settings of the match, and its server's address.
struct UserReadyNotice {
  static constexpr auto id = XQ_USERREADY_NOTICE;
  uint8_t map = 0;
  EGameModeType room_type = EGameModeType::MODETYPE_SINGLE;
  uint8_t mode = 0;
  uint8_t condition = 0;
  bool autoFire = false;
  bool enemy = false;
  uint32_t encrypt_key = 0;
  uint32_t shootsync_key = 0;
  bool event_map = false;
  bool event_type = false;
  bool teamswap = false;
  std::string address;  // of the match server
  uint16_t port = 0;
  FIELDS(map, room_type, mode, condition, autoFire, enemy, encrypt_key, shootsync_key, Skipped<bool>(),
         Skipped<int32_t>(), Skipped<int32_t>(), event_map, event_type, teamswap, address, port)
};

struct ClientLoadingNotice {
  static constexpr auto id = XQ_CLIENTLOADING_NOTICE;
  uint16_t user = 0;
  bool loading = false;
  FIELDS(user, loading)
};

struct PlayTimeNotice {
  static constexpr auto id = XQ_PLAYTIME_NOTICE;
  uint8_t playTime = 0;
  FIELDS(playTime)
};

// Tells the client to load the map.
struct DataLoadingStart {
  static constexpr auto id = XQ_DATALOADINGSTART;
  uint16_t room = 0;
  FIELDS(room, Skipped<uint8_t>())
};

struct EndClientLoadingReq {
  static constexpr auto id = XQ_ENDCLIENTLOADING_REQ;
  FIELDS(Skipped<bool>())
};

struct GameEndAck {
  static constexpr auto id = XQ_GAMEEND_ACK;
  FIELDS()
};

struct UserRankNotice {
  static constexpr auto id = XQ_USER_RANK_NOTICE;
  uint8_t pos = 0;
  int32_t rank = 0;
  FIELDS(pos, rank)
};

struct IncreaseClassNotice {
  static constexpr auto id = XQ_INCREASECLASS_NOTICE;
  int32_t rank = 0;
  FIELDS(rank, Skipped<uint8_t>())
};

// The player's results in a match. The points are sent as a difference: checkConstant - check.
struct SaveGamePointInDbReq {
  static constexpr auto id = XQ_SAVEGAMEPOINTINDB_REQ;
  bool save = true;
  int32_t character = 0;  // its serial
  int32_t hundred = 100;
  int32_t check = 0;
  int16_t roundWins = 0;
  int16_t roundLosses = 0;
  int16_t kills = 0;
  int16_t deaths = 0;
  int32_t sp = 0;
  uint8_t assists = 0;
  int32_t checkConstant = 0;
  uint16_t hits = 0;
  uint8_t rounds = 0;
  uint16_t hitsOnHeadAndBody = 0;
  uint8_t headshotKills = 0;
  uint8_t roundsSurvived = 0;
  uint8_t missions = 0;
  FIELDS(save, character, hundred, check, roundWins, roundLosses, kills, deaths, Skipped<int32_t>(), Skipped<int32_t>(),
         sp, Skipped<uint16_t>(), assists, checkConstant, hits, rounds, Skipped<uint8_t>(), hitsOnHeadAndBody,
         headshotKills, Skipped<uint8_t>(), roundsSurvived, missions, Skipped<bool>(), Skipped<uint8_t>())
};

// --- data about each member for the match

struct UserDbInfoNotice {
  static constexpr auto id = XQ_USERDBINFO_NOTICE;
  XQ_GAMEROOM_USERINFO member;
  FIELDS(Skipped<uint8_t>(), member.id_in_room, member.id, member.country, member.character_type, member.pos,
         member.clan_name, member.clan_mark_pos, member.clan_mark, member.rank, member.league_rank,
         member.league_placement_grade, member.emblem_id, member.title_id, member.emblem_effect, member.nCode,
         Fixed<16>(member.nickname), Counted<uint16_t>(member.xq_equip_weapon_info), member.character_equip_itemcode)
};

struct WebItemListNotice {
  static constexpr auto id = XQ_WEBITEMLIST_NOTICE;
  XQ_GAMEROOM_USERINFO member;
  FIELDS(member.id, Skipped<uint16_t>(), member.color_nickname, member.double_up, member.pcbang, member.crosshair,
         member.pickup_weapon, member.change_speed, member.headshotpoint_5, member.prevent_teamkill,
         member.silverbullet, member.zombie_cry, member.mad_eye, member.envoy_eyes, member.undead_speedup,
         member.strong_eyes, member.angel_wing, member.quick_rescue, member.undead_driller, member.prevent_deathpenalty,
         member.point_x2, member.add_type, member.spray_id, member.disguise_character, member.rainbow)
};

struct BuffItemListNotice {
  static constexpr auto id = XQ_BUFFITEMLIST_NOTICE;
  uint16_t user = 0;
  std::vector<int32_t> buffs;
  FIELDS(user, Skipped<uint16_t>(), Counted<uint32_t>(buffs))
};

// Copies the fields that the notice carries to the record. Its other fields stay as they are.
template <class Notice>
void Update(XQ_GAMEROOM_USERINFO& member, const Notice& notice) {
  Notice merged{member};
  Unpack(Pack(notice).payload, merged);
  member = std::move(merged.member);
}
