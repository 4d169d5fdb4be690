#pragma once
#include "messages/fields.h"
#include "messages/identifiers.h"

// Requests that the lobby sends when it opens or when its menu is used, and the tutorial's progress.

// The player switched to another lobby screen.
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

struct EmblemStateReq {
  static constexpr auto id = XQ_EMBLEM_STATE_REQ;
  FIELDS()
};

struct PlatformDeviceNumberReq {
  static constexpr auto id = XQ_PLATFORM_DEVICENUMBER_REQ;
  std::string device;
  FIELDS(device)
};

struct PlatformCheckExistMonthPackageReq {
  static constexpr auto id = XQ_PLATFORM_CHECK_EXIST_MONTHPACKAGE_REQ;
  int32_t item = 0;
  FIELDS(item)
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
