#pragma once
#include "messages/fields.h"
#include "messages/identifiers.h"

// The battle pass has rewards for each rank: some for everybody, more for players who bought the pass of that tier.
// Passes for SP have messages of their own with the same contents; this client never requests them.

// Whether a reward is available without the pass. The table marks other slots as free, too, but they aren't.
constexpr bool IsFreeReward(int slot, bool isMarkedFree) { return slot == 0 || (slot == 3 && isMarkedFree); }

// State of one row of the BattlePassReward table.
struct BattlePassInfo {
  static constexpr int32_t received = 1, notFree = -1;
  int32_t type = 0;  // the tier, from 1
  int32_t rank = 0;
  std::array<int32_t, 5> rewards = {};
  int32_t m_nIsPay = 0;  // 1 if the tier has been bought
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
  int32_t tier = 1;  // the only free tier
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
