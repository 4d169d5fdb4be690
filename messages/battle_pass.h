#pragma once
#include "messages/fields.h"
#include "messages/identifiers.h"

// What each rank brings: some of it for everybody, more of it with the pass of a tier. The passes for SP have messages
// of their own with the same contents, which our client never asks for.

// Whether a reward can be had without the pass. Others that the table marks as free only look so.
constexpr bool IsFreeReward(int slot, bool isMarkedFree) { return slot == 0 || (slot == 3 && isMarkedFree); }

// The state of one row of the table BattlePassReward.
struct BattlePassInfo {
  static constexpr int32_t received = 1, notFree = -1;
  int32_t type = 0;  // the tier, from 1
  int32_t rank = 0;
  std::array<int32_t, 5> rewards = {};
  int32_t m_nIsPay = 0;  // 1: the tier is bought
  FIELDS(type, rank, rewards, m_nIsPay)
};

struct PlatformBattlePassInfoReq {
  static constexpr auto id = XQ_PLATFORM_BATTLEPASS_INFO_REQ;
  FIELDS()
};

struct PlatformBattlePassInfoAck {
  static constexpr auto id = XQ_PLATFORM_BATTLEPASS_INFO_ACK;
  std::vector<BattlePassInfo> rows;
  FIELDS(Counted<uint16_t>(rows))
};

struct PlatformSpBattlePassInfoAck {
  static constexpr auto id = XQ_PLATFORM_SP_BATTLEPASS_INFO_ACK;
  std::vector<BattlePassInfo> rows;
  FIELDS(Counted<uint16_t>(rows))
};

struct PlatformBattlePassRewardReq {
  static constexpr auto id = XQ_PLATFORM_BATTLEPASS_REWARD_REQ;
  int32_t rank = 0;
  int32_t slot = 0;
  FIELDS(rank, slot)
};

enum class BattlePassResult : int32_t { Done = 1, Refused = -1, Unknown = -2 };

struct PlatformBattlePassRewardAck {
  static constexpr auto id = XQ_PLATFORM_BATTLEPASS_REWARD_ACK;
  BattlePassResult result = BattlePassResult::Refused;
  FIELDS(result)
};

struct PlatformSpBattlePassRewardAck {
  static constexpr auto id = XQ_PLATFORM_SP_BATTLEPASS_REWARD_ACK;
  BattlePassResult result = BattlePassResult::Refused;
  FIELDS(result)
};

struct PlatformBattlePassBuyReq {
  static constexpr auto id = XQ_PLATFORM_BATTLEPASS_BUY_REQ;
  int32_t tier = 1;  // the only one that costs nothing
  FIELDS(tier)
};

struct PlatformBattlePassBuyAck {
  static constexpr auto id = XQ_PLATFORM_BATTLEPASS_BUY_ACK;
  BattlePassResult result = BattlePassResult::Refused;
  FIELDS(result)
};

struct PlatformSpBattlePassBuyAck {
  static constexpr auto id = XQ_PLATFORM_SP_BATTLEPASS_BUY_ACK;
  BattlePassResult result = BattlePassResult::Refused;
  FIELDS(result)
};
