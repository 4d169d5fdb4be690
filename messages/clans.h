#pragma once
#include "messages/identifiers.h"
#include "messages/records.h"

// Clans: finding and founding one, its members, its matches. Lists are paged, starting at page 1.

enum class ClanJoinKind : uint16_t { Open, OnApproval };

// --- finding a clan

struct ClanWantedAdListReq {
  static constexpr auto id = XQ_CLAN_WANTEDADLIST_REQ;
  uint16_t page = 1;
  int16_t kind = 2;
  FIELDS(Skipped<int32_t>(), page, Skipped<int16_t>(), kind, Skipped<std::string>(), Skipped<int16_t>())
};

struct ClanRecuitItem {
  std::string clanName;
  std::string clanMaster;
  uint32_t clanMemberCnt = 0;
  uint16_t limitGrade = 0;  // minimum rank to join, as a level from 0 to 4
  ClanJoinKind joinKind = ClanJoinKind::Open;
  FIELDS(clanName, clanMaster, clanMemberCnt, limitGrade, joinKind)
};

struct ClanWantedAdListAck {
  static constexpr auto id = XQ_CLAN_WANTEDADLIST_ACK;
  std::vector<ClanRecuitItem> clans;
  FIELDS(Counted<uint16_t>(clans))
};

struct ClanIntroduceReq {
  static constexpr auto id = XQ_CLAN_INTRODUCE_REQ;
  std::string clan;
  FIELDS(clan)
};

struct ClanTally {
  uint32_t games = 0;
  uint32_t wins = 0;
  uint32_t losses = 0;
  uint32_t points = 0;
  uint32_t rank = 0;  // 0 = unranked
  FIELDS(games, wins, losses, points, rank)
};

struct ClanIntroduceAck {
  static constexpr auto id = XQ_CLAN_INTRODUCE_ACK;
  std::string founded;  // empty if the clan no longer exists
  std::string introduction;
  std::string mark;
  float connectionRatio = 0;
  ClanTally allTime;
  ClanTally season;
  uint32_t members = 0;
  uint16_t limitGrade = 0;
  ClanJoinKind joinKind = ClanJoinKind::Open;
  FIELDS(founded, introduction, mark, connectionRatio, allTime, season, members, limitGrade, joinKind)
};

struct ClanJoinReq {
  static constexpr auto id = XQ_CLAN_JOIN_REQ;
  std::string clan;
  uint16_t invited = 0;
  FIELDS(clan, invited)
};

struct ClanJoinAck {
  static constexpr auto id = XQ_CLAN_JOIN_ACK;
  enum Result : int32_t { RankTooLow = -4, AskedAlready, Full, TooManyRequests, Sent };
  Result result = Sent;
  FIELDS(result)
};

// --- founding a clan

struct ClanOverlapNameReq {
  static constexpr auto id = XQ_CLAN_OVERLAPNAME_REQ;
  std::string name;
  FIELDS(name)
};

struct ClanOverlapNameAck {
  static constexpr auto id = XQ_CLAN_OVERLAPNAME_ACK;
  enum Result : int8_t { WrongLetter = -5, Taken, WrongLength, TooPoor, RankTooLow, Free };
  Result result = Free;
  FIELDS(result)
};

struct ClanCreateReq {
  static constexpr auto id = XQ_CLAN_CREATE_REQ;
  std::string name;
  uint16_t limitGrade = 0;
  ClanJoinKind joinKind = ClanJoinKind::Open;
  FIELDS(name, limitGrade, joinKind)
};

struct ClanCreateAck {
  static constexpr auto id = XQ_CLAN_CREATE_ACK;
  bool founded = false;
  FIELDS(founded)
};

// --- the player's own clan

struct ClanInfoReq {
  static constexpr auto id = XQ_CLAN_INFO_REQ;
  FIELDS()
};

struct OwnClanNotice {
  static constexpr auto id = XQ_CLAN_INFO_NOTICE;
  std::string clan_name;
  std::string clan_master_name;
  uint32_t clan_member_count = 0;
  std::string clan_regdate;
  uint32_t clan_total_count = 0;
  uint32_t clan_win_count = 0;
  uint32_t clan_lose_count = 0;
  uint32_t clan_clanpoint = 0;
  uint32_t clan_rank = 0;  // 0 = unranked
  int32_t clan_rankrising = 0;
  uint16_t clan_limit_grade = 0;
  ClanJoinKind clan_joinkind = ClanJoinKind::Open;
  std::string clan_topic;
  std::string clan_mark;
  FIELDS(clan_name, clan_master_name, clan_member_count, clan_regdate, clan_total_count, clan_win_count,
         clan_lose_count, clan_clanpoint, clan_rank, clan_rankrising, clan_limit_grade, clan_joinkind,
         Secret(clan_topic), clan_mark)
};

struct ClanUserListReq {
  static constexpr auto id = XQ_CLAN_USERLIST_REQ;
  uint16_t page = 1;
  FIELDS(page)
};

struct ClanUserListAck {
  static constexpr auto id = XQ_CLAN_USERLIST_ACK;
  uint16_t total = 0;
  std::vector<ClanMemberItem> members;
  uint16_t loggedIn = 0;
  FIELDS(total, Counted<uint16_t>(members), loggedIn)
};

struct ClanMemberKDAItem {
  std::string nickName;
  uint32_t kill = 0;
  uint32_t death = 0;
  uint32_t assist = 0;
  FIELDS(nickName, kill, death, assist)
};

struct ClanUserListKdaNotice {  // sent with each page of members
  static constexpr auto id = XQ_CLAN_USERLIST_KDA_NOTICE;
  std::vector<ClanMemberKDAItem> members;
  FIELDS(Counted<uint16_t>(members))
};

struct ClanFightRecordReq {
  static constexpr auto id = XQ_CLAN_FIGHT_RECORD_REQ;
  FIELDS()
};

struct ClanFightRecord {
  uint32_t rank = 0;
  int32_t rising = 0;
  uint32_t games = 0;
  uint32_t wins = 0;
  uint32_t losses = 0;
  float kills = 0;    // per death
  float assists = 0;  // per death
  FIELDS(rank, rising, games, wins, losses, kills, assists)
};

struct ClanFightRecordAck {
  static constexpr auto id = XQ_CLAN_FIGHTRECORD_ACK;
  ClanFightRecord allTime;
  ClanFightRecord season;
  FIELDS(allTime, season)
};

struct ClanTopRecordUserNotice {  // sent after ClanFightRecordAck; empty payload if no member has played yet
  static constexpr auto id = XQ_CLAN_TOP_RECORD_USER_NOTICE;
  struct Best {
    std::string nickname;
    uint32_t count = 0;
    FIELDS(nickname, count)
  };
  enum At { Rifle, Sniper, Grenade, Assist };
  std::array<Best, 4> allTime;  // indexed by At
  std::array<Best, 4> season;
  FIELDS(allTime, season)
};

struct ClanRankReq {
  static constexpr auto id = XQ_CLAN_RANK_REQ;
  uint16_t page = 1;
  FIELDS(Skipped<bool>(), Skipped<uint16_t>(), Skipped<uint16_t>(), page, Skipped<std::string>())
};

struct ClanRankingItem {
  std::string clanName;
  std::string clanMaster;
  uint32_t clanMemberCnt = 0;
  uint32_t clanRank = 0;
  int32_t clanRankRising = 0;
  uint32_t clanPoint = 0;
  uint32_t clanWin = 0;
  uint32_t clanLose = 0;
  FIELDS(clanName, clanMaster, clanMemberCnt, clanRank, clanRankRising, clanPoint, clanWin, clanLose)
};

struct ClanRankAck {
  static constexpr auto id = XQ_CLAN_RANK_ACK;
  std::vector<ClanRankingItem> clans;
  FIELDS(Counted<uint16_t>(clans))
};

struct ClanQuitReq {
  static constexpr auto id = XQ_CLAN_QUIT_REQ;
  FIELDS()
};

struct ClanQuitAck {
  static constexpr auto id = XQ_CLAN_QUIT_ACK;
  enum Result : int32_t { Left = 0, Refused = 1 };
  Result result = Left;
  FIELDS(result)
};

// --- actions of the clan master

struct ClanCloseReq {
  static constexpr auto id = XQ_CLAN_CLOSE_REQ;
  FIELDS()
};

struct ClanCloseAck {
  static constexpr auto id = XQ_CLAN_CLOSE_ACK;
  enum Result : uint8_t { Closed = 0, Refused = 1 };
  Result result = Closed;
  FIELDS(result)
};

struct ClanTopicEditReq {
  static constexpr auto id = XQ_CLAN_TOPIC_EDIT_REQ;
  std::string topic;
  FIELDS(Secret(topic))
};

struct ClanTopicEditAck {
  static constexpr auto id = XQ_CLAN_TOPIC_EDIT_ACK;
  enum Result : int8_t { Saved = 0, Refused = -1 };
  Result result = Saved;
  FIELDS(result)
};

struct ClanWantedAdUpdateReq {
  static constexpr auto id = XQ_CLAN_WANTEDAD_UPDATE_REQ;
  std::string text;
  FIELDS(text)
};

struct ClanWantedAdUpdateAck {
  static constexpr auto id = XQ_CLAN_WANTEDAD_UPDATE_ACK;
  enum Result : int32_t { Refused = 0, Saved = 1 };
  Result result = Refused;
  FIELDS(result)
};

struct ClanUpdateBaseInfoReq {
  static constexpr auto id = XQ_CLAN_UPDATE_BASE_INFO_REQ;
  uint16_t limitGrade = 0;
  ClanJoinKind joinKind = ClanJoinKind::Open;
  FIELDS(limitGrade, joinKind)
};

struct ClanUpdateBaseInfoAck {
  static constexpr auto id = XQ_CLAN_UPDATE_BASE_INFO_ACK;
  enum Result : uint8_t { Saved = 0, Refused = 1 };
  Result result = Saved;
  FIELDS(result)
};

struct ClanChangeMemberGradeReq {
  static constexpr auto id = XQ_CLAN_CHANGE_MEMBER_GRADE_REQ;
  uint16_t page = 0;  // page of the member list that has the member
  uint16_t count = 1;
  uint16_t grade = 0;  // GRADE_MAX removes the member from the clan
  std::string nickname;
  FIELDS(page, count, grade, nickname)
};

struct ClanChangeMemberGradeAck {
  static constexpr auto id = XQ_CLAN_CHANGE_MEMBER_GRADE_ACK;
  enum Result : int8_t { Changed = 0, Refused = -1 };
  Result result = Changed;
  FIELDS(result)
};

struct ClanApplyMemberListReq {
  static constexpr auto id = XQ_CLAN_APPLY_MEMBER_LIST_REQ;
  uint16_t page = 1;
  FIELDS(page)
};

struct ClanApplyItem {
  std::string nickname;
  uint16_t rank = 0;
  int32_t date = 0;  // YYYYMMDD
  int32_t country = 0;
  FIELDS(nickname, rank, date, country)
};

struct ClanApplyMemberListAck {
  static constexpr auto id = XQ_CLAN_APPLY_MEMBER_LIST_ACK;
  std::vector<ClanApplyItem> applicants;
  FIELDS(Counted<uint16_t>(applicants))
};

struct ClanJoinAcceptReq {
  static constexpr auto id = XQ_CLAN_JOIN_ACCEPT_REQ;
  std::string nickname;
  uint16_t rejected = 0;
  FIELDS(nickname, rejected)
};

// --- invitations

struct PlatformClanInviteReq {
  static constexpr auto id = XQ_PLATFORM_CLAN_INVITE_REQ;
  std::string nickname;
  FIELDS(nickname)
};

struct PlatformClanInviteAck {
  static constexpr auto id = XQ_PLATFORM_CLAN_INVITE_ACK;
  enum Result : int32_t { NotNow = -3, NotThisOne, Refused, Sent = 1 };
  Result result = Sent;
  FIELDS(result)
};

struct ClanCheckAck {  // whether a player whom the client asked about is in a clan
  static constexpr auto id = XQ_CLAN_CHECK_ACK;
  bool hasClan = false;
  uint16_t user = 0;
  FIELDS(hasClan, user)
};

struct ClanInviteReq {
  static constexpr auto id = XQ_CLAN_INVITE_REQ;
  uint16_t user = 0;
  FIELDS(user)
};

struct ClanInviteAck {  // sent to the invited player
  static constexpr auto id = XQ_CLAN_INVITE_ACK;
  struct Past {
    uint32_t rank = 0;
    uint32_t wins = 0;
    uint32_t losses = 0;
    uint32_t points = 0;
    using Unread = std::array<uint32_t, 4>;
    FIELDS(Skipped<Unread>(), rank, wins, losses, points)
  };
  std::string inviter;
  std::string clan;
  uint32_t members = 0;
  std::string mark;
  float average = 0;
  std::string founded;
  Past allTime;
  Past season;
  FIELDS(inviter, clan, members, mark, average, founded, allTime, season)
};

// --- notices to members

struct ClanPopupNotice {
  static constexpr auto id = XQ_CLAN_POPUP_NOTICE;
  enum Reason : uint16_t { Joined = 138, Left, Closed, Removed, NewGrade, ClosedByMaster };
  Reason reason = Joined;
  std::string text;  // the clan's name, or the new grade as a digit
  FIELDS(reason, text, Skipped<uint8_t>())
};

struct ClanCloseNotice {
  static constexpr auto id = XQ_CLAN_CLOSE_NOTICE;
  FIELDS()
};

struct MessengerExAddClanMemberNotice {
  static constexpr auto id = XQ_MESSENGER_EX_ADDCLANMEMBER_NOTICE;
  std::string nickname;
  uint16_t server = 0;
  uint16_t channel = 0;
  uint16_t room = 0;
  FIELDS(nickname, Skipped<uint8_t>(), server, channel, room)
};
