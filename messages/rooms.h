#pragma once
#include "messages/identifiers.h"
#include "messages/room_records.h"

// A room before its match: entering, members, settings, leaving.

// --- entering

struct CreateRoomReq {
  static constexpr auto id = XQ_CREATEROOM_REQ;
  EGameModeType mode = EGameModeType::MODETYPE_SINGLE;
  std::string name;
  uint8_t maxUsers = 0;
  bool autoFire = false;
  bool inGameView = false;
  bool isPrivate = false;
  std::string password;
  uint8_t titleColor = 0;
  bool observers = false;
  std::string spectatorPassword;
  bool intrude = false;
  bool teamSwap = false;
  FIELDS(mode, name, maxUsers, autoFire, inGameView, isPrivate, Secret(password), titleColor, observers,
         Secret(spectatorPassword), intrude, teamSwap)
};

struct CreateRoomAck {
  static constexpr auto id = XQ_CREATEROOM_ACK;
  enum Result : uint8_t { Created, WrongSettings = 2 };
  Result result = Created;
  uint16_t room = 0;
  FIELDS(result, room)
};

struct EnterRoomReq {
  static constexpr auto id = XQ_ENTERROOM_REQ;
  std::string password;
  uint16_t room = 0;
  FIELDS(Skipped<int32_t>(), Secret(password), room)
};

struct EnterRoomAck {
  static constexpr auto id = XQ_ENTERROOM_ACK;
  enum Result : uint8_t { Entered, WrongPassword, Gone, Forbidden, Running, Full, Refused, Barred = 11 };
  Result result = Entered;
  FIELDS(Skipped<int32_t>(), result, Skipped<int32_t>())
};

struct PlatformQuickMatchCheckReq {
  static constexpr auto id = XQ_PLATFORM_QUICKMATCH_CHECK_REQ;
  FIELDS()
};

struct PlatformQuickMatchCheckAck {
  static constexpr auto id = XQ_PLATFORM_QUICKMATCH_CHECK_ACK;
  bool allowed = false;
  FIELDS(allowed)
};

// Joins any suitable room.
struct SearchInServerReq {
  static constexpr auto id = XQ_SEARCHINSERVER_REQ;
  FIELDS()
};

struct QuickJoinAck {
  static constexpr auto id = XQ_QUICKJOIN_ACK;
  enum Result : uint8_t { Joined, Refused };
  Result result = Joined;
  FIELDS(result)
};

struct GameRoomIdNotice {
  static constexpr auto id = XQ_GAMEROOM_ID_NOTICE;
  uint16_t room = 0;
  std::string captain;
  FIELDS(room, captain, Skipped<bool>())
};

struct InvitationReq {
  static constexpr auto id = XQ_INVITATION_REQ;
  uint16_t user = 0;
  std::string message;
  FIELDS(user, Secret(message))
};

struct InvitationAck {
  static constexpr auto id = XQ_INVITATION_ACK;
  uint16_t room = 0;
  std::string inviter;
  std::string message;
  std::string password;
  EGameModeType gameType = EGameModeType::MODETYPE_SINGLE;
  uint8_t condition = 0;
  uint8_t map = 0;
  bool intrude = false;
  FIELDS(room, inviter, Skipped<std::string>(), Secret(message), Secret(password), gameType, condition, map,
         Skipped<uint8_t>(), intrude, Skipped<bool>())
};

// --- members

struct UserListInRoomReq {
  static constexpr auto id = XQ_USERLISTINROOM_REQ;
  FIELDS()
};

struct UserListInRoomAck {
  static constexpr auto id = XQ_USERLISTINROOM_ACK;
  std::vector<XQ_GAMEROOM_USERINFO> members;
  EGameModeType room_type = EGameModeType::MODETYPE_SINGLE;
  uint8_t condition = 0;
  bool autoFire = false;
  bool enemy = false;
  bool intrude = false;
  uint8_t map = 0;
  bool teamswap = false;
  bool observer = false;
  FIELDS(Counted<uint8_t>(members), room_type, condition, autoFire, enemy, intrude, map, teamswap, observer)
};

struct EnterRoomNotice {
  static constexpr auto id = XQ_ENTERROOM_NOTICE;
  XQ_GAMEROOM_USERINFO member;
  FIELDS(member.id, member.nickname, member.pos, member.color_nickname, member.clan_name, member.color_clan_name,
         member.clan_mark_pos, member.clan_mark, member.rank, member.redcap, member.force_define_id, member.team_kill,
         member.total_game, member.out_rate, member.kick_count, member.emblem_id, member.title_id, member.emblem_effect,
         member.rainbow.kind, member.nCode, Counted<int32_t>(member.rainbow.colours))
};

struct LeaveRoomNotice {
  static constexpr auto id = XQ_LEAVEROOM_NOTICE;
  uint16_t user = 0;
  FIELDS(user)
};

struct LeaveRoomReq {
  static constexpr auto id = XQ_LEAVEROOM_REQ;
  FIELDS()
};

struct LeaveRoomAck {
  static constexpr auto id = XQ_LEAVEROOM_ACK;
  FIELDS()
};

struct ForcedLeaveRoomReq {
  static constexpr auto id = XQ_FORCEDLEAVEROOM_REQ;
  uint16_t user = 0;
  FIELDS(user)
};

// Sent to the member who was removed.
struct ForcedLeaveRoomAck {
  static constexpr auto id = XQ_FORCEDLEAVEROOM_ACK;
  FIELDS()
};

struct UserLocationReq {
  static constexpr auto id = XQ_USERLOCATION_REQ;
  uint8_t pos = 0;
  FIELDS(pos)
};

struct UserLocationAck {
  static constexpr auto id = XQ_USERLOCATION_ACK;
  enum Result : uint8_t { Seated, Taken };
  Result result = Seated;
  uint16_t user = 0;
  uint8_t pos = 0;
  FIELDS(result, user, pos)
};

// The room has a new captain.
struct ChangeOrderNotice {
  static constexpr auto id = XQ_CHANGEORDER_NOTICE;
  uint16_t user = 0;
  bool superOrder = false;
  FIELDS(user, superOrder)
};

struct PlatformClanTeamAllChangeReq {
  static constexpr auto id = XQ_PLATFORM_CLAN_TEAMALL_CHANGE_REQ;
  FIELDS()
};

struct MemberSeat {
  uint16_t user = 0;
  uint8_t pos = 0;
  FIELDS(user, pos)
};

struct PlatformClanTeamAllChangeNotice {
  static constexpr auto id = XQ_PLATFORM_CLAN_TEAMALL_CHANGE_NOTICE;
  std::vector<MemberSeat> seats;
  FIELDS(Counted<uint32_t>(seats))
};

struct GameReadyReq {
  static constexpr auto id = XQ_GAMEREADY_REQ;
  StatusType status = StatusType::None;
  FIELDS(Skipped<uint8_t>(), Skipped<uint8_t>(), status, Skipped<uint8_t>())
};

struct GameReadyAck {
  static constexpr auto id = XQ_GAMEREADY_ACK;
  StatusType status = StatusType::None;
  FIELDS(Skipped<uint8_t>(), Skipped<uint8_t>(), status, Skipped<uint8_t>())
};

struct GameReadyNotice {
  static constexpr auto id = XQ_GAMEREADY_NOTICE;
  uint16_t user = 0;
  StatusType status = StatusType::None;
  FIELDS(user, status)
};

struct MemberState {
  uint16_t user = 0;
  StatusType status = StatusType::None;
  FIELDS(user, status)
};

struct AllUserStateNotice {
  static constexpr auto id = XQ_ALLUSERSTATE_NOTICE;
  std::vector<MemberState> states;
  FIELDS(Counted<uint8_t>(states))
};

struct ChangeMainEmblemNotice {
  static constexpr auto id = XQ_CHANGEMAINEMBLEM_NOTICE;
  uint16_t user = 0;
  int32_t emblem = 0;
  int32_t title = 0;
  int32_t emblemEffect = 0;
  FIELDS(user, emblem, title, emblemEffect)
};

struct PlatformChangeNicknameNotice {
  static constexpr auto id = XQ_PLATFORM_CHANGENICKNAME_NOTICE;
  uint16_t user = 0;
  std::string nickname;
  FIELDS(user, nickname)
};

struct PlatformChangeNicknameColorNotice {
  static constexpr auto id = XQ_PLATFORM_CHANGENICKNAMECOLOR_NOTICE;
  uint16_t user = 0;
  std::string color;
  FIELDS(user, color)
};

struct PlatformClanCloseNotice {
  static constexpr auto id = XQ_PLATFORM_CLAN_ClOSE_NOTICE;
  std::string nickname;
  FIELDS(nickname)
};

struct PlatformClanJoinNotice {
  static constexpr auto id = XQ_PLATFORM_CLAN_JOIN_NOTICE;
  std::string nickname;
  std::string clan;
  FIELDS(nickname, clan)
};

// --- settings, changed by the captain

struct ChangeGameTypeReq {
  static constexpr auto id = XQ_CHANGEGAMETYPE_REQ;
  EGameModeType mode = EGameModeType::MODETYPE_SINGLE;
  FIELDS(mode)
};

struct ChangeGameTypeAck {
  static constexpr auto id = XQ_CHANGEGAMETYPE_ACK;
  EGameModeType mode = EGameModeType::MODETYPE_SINGLE;
  FIELDS(mode)
};

struct ChangeVictoryConditionReq {
  static constexpr auto id = XQ_CHANGEVICTORYCONDITION_REQ;
  uint8_t condition = 0;
  FIELDS(condition)
};

struct ChangeVictoryConditionAck {
  static constexpr auto id = XQ_CHANGEVICTORYCONDITION_ACK;
  uint8_t condition = 0;
  FIELDS(condition)
};

struct ChangeTeamSwapReq {
  static constexpr auto id = XQ_CHANGETEAMSWAP_REQ;
  bool teamSwap = false;
  FIELDS(teamSwap)
};

struct ChangeTeamSwapAck {
  static constexpr auto id = XQ_CHANGETEAMSWAP_ACK;
  bool teamSwap = false;
  FIELDS(teamSwap)
};

struct ChangeThirdViewReq {
  static constexpr auto id = XQ_CHANGETHIRDVIEW_REQ;
  bool autoFire = false;
  FIELDS(autoFire)
};

struct ChangeThirdViewAck {
  static constexpr auto id = XQ_CHANGETHIRDVIEW_ACK;
  bool autoFire = false;
  FIELDS(autoFire)
};

struct ChangeIntrudeReq {
  static constexpr auto id = XQ_CHANGEINTRUDE_REQ;
  bool intrude = false;
  FIELDS(intrude)
};

struct ChangeIntrudeAck {
  static constexpr auto id = XQ_CHANGEINTRUDE_ACK;
  bool intrude = false;
  FIELDS(intrude)
};

struct ChangeGameMapReq {
  static constexpr auto id = XQ_CHANGEGAMEMAP_REQ;
  uint8_t map = 0;
  FIELDS(map)
};

struct ChangeMapNotice {
  static constexpr auto id = XQ_CHANGEMAP_NOTICE;
  uint8_t map = 0;
  FIELDS(map)
};

// --- profile card of a member

struct CharacterInfoCReq {
  static constexpr auto id = XQ_CHARACTERINFOC_REQ;
  int32_t user = 0;
  FIELDS(user)
};

struct ProfileWareSet {
  std::vector<XQ_PROFILE_WARE> wares;
  FIELDS(Counted<uint8_t>(wares))
};

struct CharacterInfoCAck {
  static constexpr auto id = XQ_CHARACTERINFOC_ACK;
  uint8_t rank = 0;
  uint8_t winRate = 0;
  float killsPerDeath = 0;
  uint8_t accuracy = 0;
  uint8_t survivalRate = 0;
  uint16_t army = 0;
  uint32_t escapes = 0;
  int32_t assists = 0;
  float assistsPerRound = 0;
  uint32_t headshotKills = 0;
  uint32_t teamKills = 0;
  uint32_t missions = 0;
  std::string clan;
  int32_t emblem = 0;
  int32_t title = 0;
  int32_t wins = 0;
  int32_t losses = 0;
  std::string text;
  std::string clanMark;
  std::string nickname;
  uint8_t characterType = 0;
  std::vector<ProfileWareSet> wares;
  std::vector<XQ_PROFILE_ITEM> items;
  FIELDS(rank, winRate, killsPerDeath, accuracy, survivalRate, army, escapes, assists, assistsPerRound, headshotKills,
         teamKills, missions, clan, Skipped<std::string>(), emblem, title, Skipped<int32_t>(), Skipped<NameColours>(),
         wins, losses, text, Skipped<uint8_t>(), clanMark, nickname, Skipped<uint16_t>(),
         Counted<uint16_t>(characterType, wares), Counted<uint8_t>(items))
};
