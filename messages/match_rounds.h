#pragma once
#include "messages/identifiers.h"
#include "messages/match.h"

// Messages between the game server and its clients during a match. For its start and end see match_start.h.

// --- entering the match

// All characters exist; asks whether the client may connect to the match server.
struct PlatformIngamePossibleCheckReq {
  static constexpr auto id = XQ_PLATFORM_INGAME_POSSIBLE_CHECK_REQ;
  FIELDS()
};

struct PlatformIngamePossibleCheckAck {
  static constexpr auto id = XQ_PLATFORM_INGAME_POSSIBLE_CHECK_ACK;
  FIELDS()
};

// Not sent by a match; see the console command `old`.
struct PlatformLatencyCheckReq {
  static constexpr auto id = XQ_PLATFORM_LATENCY_CHECK_REQ;
  FIELDS()
};

struct PlatformLatencyCheckAck {
  static constexpr auto id = XQ_PLATFORM_LATENCY_CHECK_ACK;
  FIELDS()
};

struct EndDataLoadingReq {
  static constexpr auto id = XQ_ENDDATALOADING_REQ;
  FIELDS()
};

// Only sent to players who join late.
struct EndDataLoadingAck {
  static constexpr auto id = XQ_ENDDATALOADING_ACK;
  uint8_t refused = 0;
  FIELDS(refused)
};

struct GameStartNotice {
  static constexpr auto id = XQ_GAMESTART_NOTICE;
  FIELDS()
};

struct IntrusionUserSerialNotice {
  static constexpr auto id = XQ_INTRUSIONUSERSERIAL_NOTICE;
  uint16_t user = 0;
  uint8_t pos = 0;
  FIELDS(user, pos, Skipped<int32_t>(), Skipped<uint16_t>())
};

// --- rounds

struct EndGameRoundReq {
  static constexpr auto id = XQ_ENDGAMEROUND_REQ;
  eTEAMFLAG winner = eTEAMFLAG::REDTEAM;
  FIELDS(winner)
};

struct RoundStartNotice {
  static constexpr auto id = XQ_ROUNDSTART_NOTICE;
  FIELDS()
};

struct UserDeadNotice : KillInfoAck {
  static constexpr auto id = XQ_USER_DEAD_NOTICE;
};

struct UserReviveNotice : AllAround::RandomSpawn {
  static constexpr auto id = XQ_USER_REVIVE_NOTICE;
};

// --- players

struct LeaveGameNotice {
  static constexpr auto id = XQ_LEAVEGAME_NOTICE;
  uint16_t user = 0;
  FIELDS(user)
};

// The player is loading the map.
struct PlatformIngameLoadingUserNotice {
  static constexpr auto id = XQ_PLATFORM_INGAME_LOADING_USER_NOTICE;
  uint16_t user = 0;
  FIELDS(user)
};

struct PlatformIngameBackgroundUserNotice {
  static constexpr auto id = XQ_PLATFORM_INGAMEBACKGROUND_USER_NOTICE;
  bool background = false;
  uint16_t user = 0;
  FIELDS(background, user)
};

// --- the end

struct PlatformGerilaEventInfoReq {
  static constexpr auto id = XQ_PLATFORM_GERILA_EVENT_INFO_REQ;
  FIELDS()
};

// Event bonus on the match rewards, in percent.
struct PlatformGerilaEventInfoAck {
  static constexpr auto id = XQ_PLATFORM_GERILA_EVENT_INFO_ACK;
  bool eventRoom = false;
  int32_t exp = 0;
  int32_t sp = 0;
  FIELDS(eventRoom, exp, sp)
};

struct SupplyBoxKeyReq {
  static constexpr auto id = XQ_SUPPLYBOX_KEY_REQ;
  int32_t event = 0;
  int32_t kills = 0;
  FIELDS(event, kills)
};

// Not sent by a match; see the console command `old`.
struct PlatformHighestKillCountReq {
  static constexpr auto id = XQ_PLATFORM_HIGHEST_KILL_COUNT_REQ;
  uint8_t wins = 0;
  FIELDS(wins)
};

struct Wear {
  int32_t item = 0;  // its serial
  uint16_t wear = 0;
  FIELDS(item, wear)
};

struct SaveEquipDurationInDbReq {
  static constexpr auto id = XQ_SAVEEQUIPDURATIONINDB_REQ;
  std::vector<Wear> items;
  FIELDS(Counted<uint8_t>(items))
};

struct PlatformSaveClanPointReq {
  static constexpr auto id = XQ_PLATFORM_SAVE_CLAN_POINT_REQ;
  int16_t roundWins = 0;
  int16_t roundLosses = 0;
  int16_t kills = 0;
  int16_t deaths = 0;
  uint8_t assists = 0;
  uint16_t hits = 0;
  uint16_t hitsOnHeadAndBody = 0;
  uint8_t headshotKills = 0;
  FIELDS(roundWins, roundLosses, kills, deaths, assists, hits, hitsOnHeadAndBody, headshotKills)
};

// Leaves a match before it ends.
struct ExitGameReq {
  static constexpr auto id = XQ_EXITGAME_REQ;
  using Zeros = std::array<uint32_t, 10>;
  FIELDS(Skipped<bool>(), Skipped<Zeros>())
};
