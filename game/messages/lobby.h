#pragma once
#include "game/messages/fields.h"
#include "game/messages/identifiers.h"

// What the lobby asks for by itself when it opens or its menu is used, and the steps of the tutorial.

// The player looks at another lobby screen.
struct EnterForceSettingReq {
  static constexpr auto id = XQ_ENTERFORCESETTING_REQ;
  uint8_t tab = 0;
  FIELDS(Skipped<uint8_t>(), Skipped<uint8_t>(), tab, Skipped<uint8_t>())
};

struct EnterForceSettingAck {
  static constexpr auto id = XQ_ENTERFORCESETTING_ACK;
  FIELDS(Skipped<uint8_t>())
};

struct LeaveForceSettingReq {
  static constexpr auto id = XQ_LEAVEFORCESETTING_REQ;
  FIELDS()
};

struct CheckBalanceReq {
  static constexpr auto id = XQ_CHECKBALANCE_REQ;
  FIELDS()
};

struct CheckBalanceAck {
  static constexpr auto id = XQ_CHECKBALANCE_ACK;
  int32_t cash = 0;
  FIELDS(cash)
};

struct PlatformMailCheckReq {
  static constexpr auto id = XQ_PLATFORM_MAIL_CHECK_REQ;
  FIELDS()
};

struct PlatformMailCheckAck {
  static constexpr auto id = XQ_PLATFORM_MAIL_CHECK_ACK;
  int32_t unread = 0;
  FIELDS(unread)
};

struct PlatformMailInfoReq {
  static constexpr auto id = XQ_PLATFORM_MAIL_INFO_REQ;
  std::string kind;
  FIELDS(kind)
};

struct AttendanceInfoReq {
  static constexpr auto id = XQ_ATTENDANCE_INFO_REQ;
  FIELDS()
};

struct XQ_ATTENDANCE_INFO {
  int32_t reward_day = 0;
  int32_t item_type = 0;
  int32_t item_id = 0;
  FIELDS(reward_day, item_type, item_id)
};

struct AttendanceInfoAck {
  static constexpr auto id = XQ_ATTENDANCE_INFO_ACK;
  int32_t attendCount = 0;  // days of this month
  bool attend_today = false;
  uint32_t rewardSize = 0;
  std::vector<XQ_ATTENDANCE_INFO> rewards;
  FIELDS(attendCount, attend_today, Counted<int32_t>(rewardSize, rewards))
};

struct PlatformCheckIngameMissionRewardInfoReq {
  static constexpr auto id = XQ_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_REQ;
  FIELDS()
};

struct PlatformBattlePassInfoReq {
  static constexpr auto id = XQ_PLATFORM_BATTLEPASS_INFO_REQ;
  FIELDS()
};

struct EmblemStateReq {
  static constexpr auto id = XQ_EMBLEM_STATE_REQ;
  FIELDS()
};

struct PlatformDeviceNumberReq {
  static constexpr auto id = XQ_PLATFORM_DEVICENUMBER_REQ;
  std::string device;
  FIELDS(device)
};

struct PlatformDiscountItemListReq {
  static constexpr auto id = XQ_PLATFORM_DISCOUNT_ITEM_LIST_REQ;
  FIELDS()
};

struct PlatformCheckExistMonthPackageReq {
  static constexpr auto id = XQ_PLATFORM_CHECK_EXIST_MONTHPACKAGE_REQ;
  int32_t item = 0;
  FIELDS(item)
};

struct PlatformEventAttendenceInfoReq {
  static constexpr auto id = XQ_PLATFORM_EVENT_ATTENDENCE_INFO_REQ;
  FIELDS()
};

struct PlatformTutorialUpdateReq {
  static constexpr auto id = XQ_PLATFORM_TUTORIAL_UPDATE_REQ;
  int32_t stage = 0;
  FIELDS(stage)
};

struct PlatformTutorialEmblemCompleteReq {
  static constexpr auto id = XQ_PLATFORM_TUTORIAL_EMBLEM_COMPLETE_REQ;
  FIELDS()
};

struct PlatformTutorialTitleCompleteReq {
  static constexpr auto id = XQ_PLATFORM_TUTORIAL_TITLE_COMPLETE_REQ;
  FIELDS()
};

struct PlatformTutorialRewardReq {
  static constexpr auto id = XQ_PLATFORM_TUTORIAL_REWARD_REQ;
  FIELDS()
};

struct PlatformTutorialRewardAck {
  static constexpr auto id = XQ_PLATFORM_TUTORIAL_REWARD_ACK;
  FIELDS()
};
