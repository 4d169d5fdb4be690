#pragma once
#include "messages/identifiers.h"
#include "messages/records.h"

// Purchases. Requests name an offer by its ITEMID in the shop tables; the server knows the price.

enum class Purchase : int8_t {  // other values are refusals as well
  Refused = 0,                  // no reason given
  Done = 1,
  NotForSale = -1,
  TooPoor = -2,
  OwnedAlready = -3,
  // Internal server errors, which players can report by number.
  Trouble2 = 2,
  Trouble4 = -4,
  Trouble6 = -6,
  Trouble7 = -7,
  Trouble8 = -8,
  Trouble9 = -9,
  Trouble11 = -11,
  Trouble98 = -98
};

struct BuyCharacterReq {
  static constexpr auto id = XQ_BUYCHARACTER_REQ;
  int32_t offer = 0;
  FIELDS(offer)
};

struct BuyCharacterAck {  // sent after CharacterDataInDbNotice, which has the character
  static constexpr auto id = XQ_BUYCHARACTER_ACK;
  Purchase result = {};
  FIELDS(result)
};

struct BuyArmsReq {  // a weapon or a costume, for SP
  static constexpr auto id = XQ_BUYARMS_REQ;
  int32_t offer = 0;
  FIELDS(offer, Skipped<uint16_t>())
};

struct BuyCashItemReq {  // the same for cash
  static constexpr auto id = XQ_BUYCASHITEM_REQ;
  int32_t offer = 0;
  FIELDS(offer, Skipped<uint16_t>())
};

struct BuyArmsAck {  // also sent for the contents of an opened box
  static constexpr auto id = XQ_BUYARMS_ACK;
  struct Item {
    int32_t serial = 0;
    uint16_t timeleft = 0;  // in days, including those the player had left
    uint8_t itemvalue = 0;
    uint8_t enchant_grade = 0;
    uint8_t enchant_grade2 = 0;
    uint8_t enchant_type = 0;
    std::string code;
    FIELDS(serial, timeleft, itemvalue, enchant_grade, enchant_grade2, enchant_type, code)
  };
  Purchase result = {};
  Item item;
  FIELDS(result, item)
};

struct BuyDirectUseCashItemReq {  // an item or a package, for cash
  static constexpr auto id = XQ_BUYDIRECTUSECASHITEM_REQ;
  int32_t offer = 0;
  FIELDS(offer)
};

struct BuySpItemReq {
  static constexpr auto id = XQ_BUYSPITEM_REQ;
  int32_t offer = 0;
  FIELDS(offer)
};

struct BuyDirectUseCashItemAck {  // answers both requests
  static constexpr auto id = XQ_BUYDIRECTUSECASHITEM_ACK;
  Purchase result = {};
  uint32_t code = 0;  // of a web item; 0 if the purchase arrives in other notices
  int32_t timeleft = 0;
  FIELDS(result, code, timeleft)
};

struct PlatformBuyDirectMoneyReq {  // SP for cash
  static constexpr auto id = XQ_PLATFORM_BUYDIRECTMONEY_REQ;
  int32_t kind = 2;
  int32_t offer = 0;
  FIELDS(kind, offer)
};

struct PlatformBuyMoneyNotice {
  static constexpr auto id = XQ_PLATFORM_BUY_MONEY_NOTICE;
  enum Kind : int32_t { Cash = 1, Sp = 2 };
  Kind kind = Cash;
  int32_t money = 0;  // new balance
  FIELDS(kind, money)
};

struct BuyCoinReq {  // for the capsule machines or the supply box
  static constexpr auto id = XQ_BUY_COIN_REQ;
  int32_t kind = 0;  // ITEMTYPE in CashShopList: 5 or 6
  int32_t offer = 0;
  FIELDS(kind, offer)
};

struct BuyCoinAck {
  static constexpr auto id = XQ_BUY_COIN_ACK;
  Purchase result = {};
  int32_t salary = 0;  // new balance
  int32_t coins = 0;   // for the supply box, or for the capsule machines that take SP coins
  int32_t cash_coin = 0;
  FIELDS(result, salary, coins, cash_coin)
};

struct PlatformDiscountItemBuyReq {  // one of today's offers; answered like a purchase at the full price
  static constexpr auto id = XQ_PLATFORM_DISCOUNT_ITEM_BUY_REQ;
  int32_t offer = 0;
  FIELDS(offer)
};

struct PlatformCheckExistMonthPackageAck {  // answers PlatformCheckExistMonthPackageReq in lobby.h
  static constexpr auto id = XQ_PLATFORM_CHECK_EXIST_MONTHPACKAGE_ACK;
  int32_t runs = 0;  // 1 if the package is active
  int32_t offer = 0;
  FIELDS(runs, offer)  // followed by two unused fields
};

struct PlatformAdmobRewardReq {  // the player watched a rewarded video; the money arrives in its own notice
  static constexpr auto id = XQ_PLATFORM_ADMOB_REWARD_REQ;
  static constexpr int32_t offer = 380000;  // ITEMID of the reward
  FIELDS()
};
