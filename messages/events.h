#pragma once
#include <algorithm>
#include <array>

#include "messages/possessions.h"

// Daily events. Their rewards arrive by mail or in reward notices.

// ---- attendance: a reward for each day of the month

struct AttendanceInfoReq {
  static constexpr auto id = XQ_ATTENDANCE_INFO_REQ;
  FIELDS()
};

struct XQ_ATTENDANCE_INFO {
  int32_t reward_day = 0;
  int32_t item_type = 0;
  int32_t item_id = 0;  // in the table AttendanceItem; 0 ends the calendar
  FIELDS(reward_day, item_type, item_id)
};

struct AttendanceInfoAck {
  static constexpr auto id = XQ_ATTENDANCE_INFO_ACK;
  int32_t attendCount = 0;    // days attended this month
  bool attend_today = false;  // whether they include today
  uint32_t rewardSize = 0;
  std::vector<XQ_ATTENDANCE_INFO> rewards;
  FIELDS(attendCount, attend_today, Counted<int32_t>(rewardSize, rewards))
};

struct AttendanceCheckReq {
  static constexpr auto id = XQ_ATTENDANCE_CHECK_REQ;
  int32_t day = 0;    // of the reward
  int32_t month = 0;  // YYYYMM in local time
  FIELDS(day, month)
};

struct AttendanceCheckAck {
  static constexpr auto id = XQ_ATTENDANCE_CHECK_ACK;
  enum Result : int32_t { Received = 0, Refused = -1 };
  Result result = Received;
  int32_t attendCount = 0;
  FIELDS(result, When(result == Received, attendCount))
};

struct AttendanceRewardItemNotice {
  static constexpr auto id = XQ_ATTENDANCE_REWARD_ITEM_NOTICE;
  struct Item {
    static constexpr uint8_t kind = 1;
    int32_t serial = 0;
    std::string code;
    uint32_t timeleft = 0;
    uint32_t days = 0;  // added
    FIELDS(serial, code, timeleft, days)
  };
  struct WebItem {
    static constexpr uint8_t kind = 2;
    uint8_t type = 0;  // 4 = timed, 6 = counted; the client ignores other types
    uint32_t code = 0;
    uint32_t timeleft = 0;
    uint32_t days = 0;
    FIELDS(type, code, timeleft, days)
  };
  std::variant<std::monostate, Item, WebItem> reward;
  FIELDS(Skipped<int32_t>(), Skipped<uint8_t>(), Skipped<uint8_t>(), reward)
};

// ---- daily missions

struct MissionKind {
  int32_t type;  // row in the table DailyMission, starting at 1
  enum Counts : uint8_t { Minutes, Headshots, Kills } counts;
  int32_t target;
  int title;  // text ID
};
constexpr auto missionKinds = std::to_array<MissionKind>({
    // in the order in which players complete them
    {1, MissionKind::Minutes, 10, 225},
    {2, MissionKind::Minutes, 20, 226},
    {5, MissionKind::Kills, 20, 221},
    {3, MissionKind::Headshots, 4, 227},
    {6, MissionKind::Kills, 40, 222},
    {4, MissionKind::Headshots, 6, 228},
    {7, MissionKind::Kills, 80, 223},
    {8, MissionKind::Kills, 100, 224},
});
constexpr int32_t allMissions = 0;  // type of the bonus for completing all missions, which is listed last

struct PlatformCheckIngameMissionRewardInfoReq {
  static constexpr auto id = XQ_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_REQ;
  FIELDS()
};

struct IngameMission {
  int32_t type = 0;
  std::string validity;  // "Y" once the reward has been claimed
  FIELDS(type, validity)
};

struct PlatformCheckIngameMissionRewardInfoNotice {
  static constexpr auto id = XQ_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_NOTICE;
  std::vector<IngameMission> missions;
  FIELDS(Counted<uint16_t>(missions))
};

struct PlatformCheckIngameMissionRecordInfoReq {
  static constexpr auto id = XQ_PLATFORM_CHECK_INGAMEMISSION_RECORD_INFO_REQ;
  FIELDS()
};

struct PlatformCheckIngameMissionRecordInfoNotice {  // today's totals
  static constexpr auto id = XQ_PLATFORM_CHECK_INGAMEMISSION_RECORD_INFO_NOTICE;
  int32_t matches = 0;
  int32_t minutes = 0;
  int32_t kills = 0;
  int32_t headshots = 0;
  FIELDS(matches, minutes, kills, headshots)

  int32_t Progress(const MissionKind& kind) const {  // at most the target
    const int32_t counted[] = {minutes, headshots, kills};
    return std::clamp(counted[kind.counts], 0, kind.target);
  }
};

struct PlatformIngameMissionRewardItemInfoReq {
  static constexpr auto id = XQ_PLATFORM_INGAMEMISSION_REWARDITEM_INFO_REQ;
  FIELDS()
};

struct IngameMissionReward {
  int32_t type = 0;
  int32_t item = 0;
  FIELDS(type, item)
};

struct PlatformIngameMissionRewardItemInfoNotice {
  static constexpr auto id = XQ_PLATFORM_INGAMEMISSION_REWARDITEM_INFO_NOTICE;
  std::vector<IngameMissionReward> rewards;
  FIELDS(Counted<uint16_t>(rewards))
};

struct PlatformIngameMissionRewardReq {
  static constexpr auto id = XQ_PLATFORM_INGAMEMISSION_REWARD_REQ;
  int32_t type = 0;
  FIELDS(type)
};

struct PlatformIngameMissionRewardAck {
  static constexpr auto id = XQ_PLATFORM_INGAMEMISSION_REWARD_ACK;
  enum Result : int32_t {
    Received = 1,
    Failed = -1,
    NoSuchMission = -2,
    Error = -3,
    NotFinished = -4,
    Taken = -5,
    OutOfOrder = -6
  };
  Result result = Failed;
  FIELDS(result)
};

// ---- the bonus for completing all missions

struct DailyMissionRewardReq {
  static constexpr auto id = XQ_DAILYMISSION_REWARD_REQ;
  int32_t day = 0;  // YYYYMMDD in UTC
  FIELDS(day)
};

struct DailyMissionRewardAck {
  static constexpr auto id = XQ_DAILYMISSION_REWARD_ACK;
  enum Result : int32_t { Received = 0, Refused = -2 };
  Result result = Received;
  FIELDS(result)
};

struct DailyMissionRewardItemNotice : EventReward {
  static constexpr auto id = XQ_DAILYMISSION_REWARD_ITEM_NOTICE;
};

// ---- coupons

struct PlatformCouponUseReq {
  static constexpr auto id = XQ_PLATFORM_COUPON_USE_REQ;
  std::string code;
  FIELDS(code)
};

struct PlatformCouponUseAck {
  static constexpr auto id = XQ_PLATFORM_COUPON_USE_ACK;
  enum Result : int32_t { Accepted = 1, Used = -1, Expired = -2, NotYours = -3, NotNow = -4, Unknown = -99 };
  Result result = Unknown;
  FIELDS(result)
};
