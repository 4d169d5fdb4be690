#pragma once
#include "messages/fields.h"
#include "messages/identifiers.h"

// Three discounted items a day, and the seasonal event with its calendar and the shop for its coins.

struct PlatformDiscountItemListReq {
  static constexpr auto id = XQ_PLATFORM_DISCOUNT_ITEM_LIST_REQ;
  FIELDS()
};

struct DiscountItem {
  int32_t cid = 0;       // in CashShopList or ItemShopList
  int32_t discount = 0;  // percent
  int32_t price = 0;
  int32_t group = 0;  // offers of the same item share a group
  int32_t owned = 0;
  FIELDS(cid, discount, price, group, owned)
};

struct PlatformDiscountItemListAck {
  static constexpr auto id = XQ_PLATFORM_DISCOUNT_ITEM_LIST_ACK;
  std::vector<DiscountItem> items;
  FIELDS(Counted<uint16_t>(items))
};

struct PlatformEventAttendenceInfoReq {
  static constexpr auto id = XQ_PLATFORM_EVENT_ATTENDENCE_INFO_REQ;
  FIELDS()
};

struct XQ_EVENTATTENDANCE_INFO {
  int32_t attend_count = 0;
  std::string last_date;  // YYYYMMDD
  int32_t attend_id = 0;  // the day, from 1
  int32_t item_id = 0;    // in the table XMasAttendanceItem; 0 ends the calendar
  std::string item_name;
  int32_t item_count = 0;
  FIELDS(attend_count, last_date, attend_id, item_id, item_name, item_count)
};

struct PlatformEventAttendenceInfoAck {
  static constexpr auto id = XQ_PLATFORM_EVENT_ATTENDENCE_INFO_ACK;
  std::vector<XQ_EVENTATTENDANCE_INFO> days;
  FIELDS(Counted<uint16_t>(days))
};

struct PlatformEventAttendenceRewardReq {
  static constexpr auto id = XQ_PLATFORM_EVENT_ATTENDENCE_REWARD_REQ;
  FIELDS()
};

struct PlatformEventAttendenceRewardAck {
  static constexpr auto id = XQ_PLATFORM_EVENT_ATTENDENCE_REWARD_ACK;
  enum Result : int32_t { Refused = 0, Received = 1 };
  Result result = Refused;
  int32_t item = 0;
  FIELDS(result, item, Skipped<int32_t>(), Skipped<int32_t>())
};

struct PlatformEventCoinInfoReq {
  static constexpr auto id = XQ_PLATFORM_EVENT_COIN_INFO_REQ;
  FIELDS()
};

struct PlatformEventCoinInfoAck {
  static constexpr auto id = XQ_PLATFORM_EVENT_COIN_INFO_ACK;
  int32_t coins = 0;
  FIELDS(coins)
};

struct PlatformEventCoinRewardAck {  // sent without a request
  static constexpr auto id = XQ_PLATFORM_EVENT_COIN_REWARD_ACK;
  int32_t gained = 0;
  int32_t coins = 0;  // new total
  FIELDS(gained, coins)
};

struct PlatformEventBuyItemReq {
  static constexpr auto id = XQ_PLATFORM_EVENT_BUY_ITEM_REQ;
  int32_t item = 0;  // ITEMID
  FIELDS(item)
};

struct PlatformEventBuyItemAck {
  static constexpr auto id = XQ_PLATFORM_EVENT_BUY_ITEM_ACK;
  enum Result : int8_t { Refused = 0, Bought = 15 };
  Result result = Refused;
  FIELDS(result)
};

struct PlatformEventBuyItemCheckAck {  // sent without a request
  static constexpr auto id = XQ_PLATFORM_EVENT_BUYITEM_CHECK_ACK;
  std::vector<int32_t> items;  // items that the player already has
  FIELDS(Counted<uint16_t>(items))
};
