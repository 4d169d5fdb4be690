#pragma once
#include "messages/identifiers.h"
#include "messages/records.h"

// Buying. What it costs is the server's business; requests name an offer, the ITEMID of the shop tables.

enum class Purchase : int8_t {  // other values are refusals, too
  Refused = 0,                  // nobody says why
  Done = 1,
  NotForSale = -1,
  TooPoor = -2,
  OwnedAlready = -3,
  // The servers' own troubles, which players can report by their number.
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

struct BuyCharacterAck {  // the character itself has come before, with CharacterDataInDbNotice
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

struct BuyArmsAck {  // also what comes out of a box that the player has opened
  static constexpr auto id = XQ_BUYARMS_ACK;
  struct Item {
    int32_t serial = 0;
    uint16_t timeleft = 0;  // days, with those that were left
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

struct BuyDirectUseCashItemAck {  // answers both
  static constexpr auto id = XQ_BUYDIRECTUSECASHITEM_ACK;
  Purchase result = {};
  uint32_t code = 0;  // of a web item; 0: what was bought comes by itself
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
  int32_t money = 0;  // all that he has of it now
  FIELDS(kind, money)
};

struct BuyCoinReq {  // of the capsule machines or of the supply box
  static constexpr auto id = XQ_BUY_COIN_REQ;
  int32_t kind = 0;  // 5 or 6, as ITEMTYPE of CashShopList
  int32_t offer = 0;
  FIELDS(kind, offer)
};

struct BuyCoinAck {
  static constexpr auto id = XQ_BUY_COIN_ACK;
  Purchase result = {};
  int32_t salary = 0;  // all that he has now
  int32_t coins = 0;   // of the supply box, or those for SP
  int32_t cash_coin = 0;
  FIELDS(result, salary, coins, cash_coin)
};

struct PlatformDiscountItemBuyReq {  // one of today's offers; answered like the same thing at its full price
  static constexpr auto id = XQ_PLATFORM_DISCOUNT_ITEM_BUY_REQ;
  int32_t offer = 0;
  FIELDS(offer)
};

struct PlatformCheckExistMonthPackageAck {  // answers PlatformCheckExistMonthPackageReq
  static constexpr auto id = XQ_PLATFORM_CHECK_EXIST_MONTHPACKAGE_ACK;
  int32_t runs = 0;  // 1: yes
  int32_t offer = 0;
  FIELDS(runs, offer)  // and two more that nobody reads
};

struct PlatformAdmobRewardReq {  // the player has seen a film that is rewarded; the money comes by itself
  static constexpr auto id = XQ_PLATFORM_ADMOB_REWARD_REQ;
  static constexpr int32_t offer = 380000;  // what it brings
  FIELDS()
};
