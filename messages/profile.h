#pragma once
#include "messages/identifiers.h"
#include "messages/records.h"

// Player profiles: the profile card, which is sent in six parts, rankings, emblems and titles.

struct UserProfileReq {
  static constexpr auto id = XQ_USER_PROFILE_REQ;
  std::string nickname;
  FIELDS(nickname)
};

struct UserProfileInfoNotice {
  static constexpr auto id = XQ_USER_PROFILE_INFO_NOTICE;
  std::string nickname;  // empty if there is no such player
  int32_t rank = 0;
  int32_t emblem = 0;
  int32_t title = 0;
  int32_t win = 0;
  int32_t lose = 0;
  int32_t kill = 0;
  int32_t death = 0;
  uint32_t hit = 0;
  uint32_t round = 0;
  uint32_t headchest_hit = 0;
  uint32_t headshot_kill = 0;
  uint32_t assist_count = 0;
  uint32_t total_survival_round = 0;
  uint32_t total_round = 0;
  uint32_t success_mission = 0;
  int32_t nCode = 0;
  FIELDS(nickname, rank, emblem, title, win, lose, kill, death, Skipped<uint32_t>(), Skipped<uint32_t>(), hit, round,
         Skipped<uint32_t>(), headchest_hit, headshot_kill, Skipped<uint32_t>(), assist_count, total_survival_round,
         total_round, success_mission, nCode)
};

struct UserProfileCharacterInfoNotice {
  static constexpr auto id = XQ_USER_PROFILE_CHARACTERINFO_NOTICE;
  uint16_t army = 0;
  std::array<int64_t, 20> equip_status = {};  // serials of the worn items
  FIELDS(army, equip_status)
};

struct UserProfileWareInfoNotice {
  static constexpr auto id = XQ_USER_PROFILE_WAREINFO_NOTICE;
  std::vector<XQ_WARE> wares;
  FIELDS(Counted<int16_t>(wares))
};

struct UserProfileItemInfoNotice {
  static constexpr auto id = XQ_USER_PROFILE_ITEMINFO_NOTICE;
  std::vector<XQ_ITEM> items;
  FIELDS(Counted<uint16_t>(Skipped<uint8_t>(), items))
};

struct UserClanIdCardEtcInfoNotice {
  static constexpr auto id = XQ_USER_CLAN_IDCARD_ETCINFO_NOTICE;
  std::string clan_id;
  std::string clan_name;  // empty if in no clan
  std::string clan_mark_position;
  std::string clan_mark;
  FIELDS(clan_id, clan_name, clan_mark_position, clan_mark)
};

struct PlatformClanUserRecordNotice {  // record in clan matches
  static constexpr auto id = XQ_PLATFORM_CLAN_USER_RECORD_NOTICE;
  int32_t win = 0;
  int32_t lose = 0;
  int32_t kill = 0;
  int32_t death = 0;
  int32_t assist = 0;
  int32_t hit = 0;
  int32_t headchest_hit = 0;
  int32_t headshot_kill = 0;
  int32_t match_count = 0;
  FIELDS(win, lose, kill, death, assist, hit, headchest_hit, headshot_kill, match_count)
};

struct UserProfileCheckReq {
  static constexpr auto id = XQ_USER_PROFILE_CHECK_REQ;
  std::string nickname;
  FIELDS(nickname)
};

struct UserProfileCheckAck {
  static constexpr auto id = XQ_USER_PROFILE_CHECK_ACK;
  enum Result : int32_t { Nobody, Known };
  Result result = Nobody;
  FIELDS(result)
};

// --- rankings

enum class RankingType : int32_t { Points = 1, Wins, Fights };

struct RankedByPoints {
  int32_t ranking = 0;
  int32_t rank = 0;
  std::string nickName;
  int32_t point = 0;
  float kda = 0;
  std::string clanName;
  int32_t country = 0;
  FIELDS(ranking, rank, nickName, point, kda, clanName, country)
};
struct RankedByWins {
  int32_t ranking = 0;
  int32_t rank = 0;
  std::string nickName;
  int32_t win = 0;
  int32_t lose = 0;
  float winRate = 0;
  std::string clanName;
  int32_t country = 0;
  FIELDS(ranking, rank, nickName, win, lose, winRate, clanName, country)
};
struct RankedByFights {
  int32_t ranking = 0;
  int32_t rank = 0;
  std::string nickName;
  float kda = 0;
  int32_t headshot = 0;
  std::string clanName;
  int32_t assist = 0;
  int32_t country = 0;
  FIELDS(ranking, rank, nickName, kda, headshot, Skipped<float>(), clanName, assist, country)
};

struct PlatformMyRankingListReq {
  static constexpr auto id = XQ_PLATFORM_MY_RANKING_LIST_REQ;
  RankingType type = RankingType::Points;
  FIELDS(type)
};

struct PlatformRankingListReq {
  static constexpr auto id = XQ_PLATFORM_RANKING_LIST_REQ;
  RankingType type = RankingType::Points;
  FIELDS(type)
};

// The layout of both replies depends on `type`, which must be set before reading.
struct PlatformMyRankingListAck {
  static constexpr auto id = XQ_PLATFORM_MY_RANKING_LIST_ACK;
  RankingType type = RankingType::Points;
  RankedByPoints points;
  RankedByWins wins;
  RankedByFights fights;
  FIELDS(Skipped<uint16_t>(), type, When(type == RankingType::Points, points), When(type == RankingType::Wins, wins),
         When(type == RankingType::Fights, fights))
};

struct PlatformRankingListAck {
  static constexpr auto id = XQ_PLATFORM_RANKING_LIST_ACK;
  RankingType type = RankingType::Points;
  std::vector<RankedByPoints> points;
  std::vector<RankedByWins> wins;
  std::vector<RankedByFights> fights;
  FIELDS(When(type == RankingType::Points, Counted<uint16_t>(type, points)),
         When(type == RankingType::Wins, Counted<uint16_t>(type, wins)),
         When(type == RankingType::Fights, Counted<uint16_t>(type, fights)))
};

// --- emblems and titles

struct EmblemAcquireNotice {
  static constexpr auto id = XQ_EMBLEM_ACQUIRE_NOTICE;
  int32_t emblem = 0;
  int32_t timeleft = 0;
  FIELDS(Skipped<uint8_t>(), emblem, timeleft)
};

struct TitleAcquireNotice {
  static constexpr auto id = XQ_TITLE_ACQUIRE_NOTICE;
  int32_t title = 0;
  int32_t timeleft = 0;
  FIELDS(Skipped<uint8_t>(), title, timeleft)
};
