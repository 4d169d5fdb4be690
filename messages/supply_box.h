#pragma once
#include "messages/possessions.h"

// The supply box on the event page, which has some of the season's prizes and is opened with keys. All requests name
// the event.

struct SupplyBoxEnterReq {  // answered with SupplyCoinKeyCountNotice
  static constexpr auto id = XQ_SUPPLYBOX_ENTER;
  int32_t event = 0;
  FIELDS(event)
};

struct SupplyBoxLeaveReq {
  static constexpr auto id = XQ_SUPPLYBOX_LEAVE;
  int32_t event = 0;
  FIELDS(event)
};

struct SupplyCoinKeyCountNotice {
  static constexpr auto id = XQ_SUPPLY_COIN_KEY_COUNT_NOTICE;
  static constexpr uint32_t most = 30000;  // higher values are read as 0
  uint32_t keys = 0;
  uint32_t coins = 0;
  FIELDS(keys, coins)
};

struct SupplyBoxFullItemReq {  // all prizes that boxes can contain
  static constexpr auto id = XQ_SUPPLYBOX_FULLITEM_REQ;
  int32_t event = 0;
  FIELDS(event)
};

struct XQ_SUPPLYBOX_FULL_ITEM_INFO {
  enum Type : uint16_t { Top = 1, Rare, Common };
  Type item_type = Common;
  int32_t item_id = 0;     // in the table SupplyBox
  int32_t item_count = 0;  // how many are left
  std::string item_code;
  FIELDS(item_type, item_id, item_count, item_code)
};

struct SupplyBoxFullItemAck {
  static constexpr auto id = XQ_SUPPLYBOX_FULLITEM_ACK;
  std::vector<XQ_SUPPLYBOX_FULL_ITEM_INFO> prizes;
  FIELDS(Counted<int32_t>(prizes))
};

enum class SupplyBoxResult : int32_t { Done = 0, Refused = -9, ConnectionLost = -8 };
constexpr bool IsRefusal(SupplyBoxResult result) {
  return result == SupplyBoxResult::Refused || result == SupplyBoxResult::ConnectionLost;
}

struct SupplyBoxItemReq {  // the contents of the player's own box
  static constexpr auto id = XQ_SUPPLYBOX_ITEM_REQ;
  int32_t event = 0;
  FIELDS(event)
};

struct XQ_SUPPLYBOX_ITEM_INFO {
  int32_t item_id = 0;
  int32_t item_count = 0;
  FIELDS(item_id, item_count)
};

struct SupplyBoxItemAck {
  static constexpr auto id = XQ_SUPPLYBOX_ITEM_ACK;
  SupplyBoxResult result = {};
  std::vector<XQ_SUPPLYBOX_ITEM_INFO> items;
  FIELDS(result, Counted<int32_t>(items))
};

struct SupplyBoxRefreshReq {  // replaces the contents for a coin; the new ones follow the reply
  static constexpr auto id = XQ_SUPPLYBOX_REFRESH_REQ;
  int32_t event = 0;
  FIELDS(event)
};

struct SupplyBoxRefreshAck {
  static constexpr auto id = XQ_SUPPLYBOX_REFRESH_ACK;
  int32_t coins = 0;  // coins spent
  FIELDS(coins)
};

struct SupplyBoxUseReq {  // opens the box
  static constexpr auto id = XQ_SUPPLYBOX_USE_REQ;
  static constexpr uint32_t keys = 2;  // keys needed
  int32_t event = 0;
  FIELDS(event)
};

struct SupplyBoxUseAck {
  static constexpr auto id = XQ_SUPPLYBOX_USE_ACK;
  SupplyBoxResult result = {};
  uint32_t keys = 0;  // keys left
  FIELDS(result, keys, Skipped<int16_t>())
};

struct SupplyBoxUpdateItemCountNotice {
  static constexpr auto id = XQ_SUUPLYBOX_UPDATEITEMCOUNT_NOTICE;
  int32_t item_id = 0;
  int32_t left = 0;
  FIELDS(item_id, left)
};

struct SupplyBoxRewardItemNotice : EventReward {  // the prize from the box
  static constexpr auto id = XQ_SUUPLYBOX_REWARD_ITEM_NOTICE;
};
