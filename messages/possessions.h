#pragma once
#include "messages/identifiers.h"
#include "messages/records.h"

// Notices about what the player owns. The cash balance comes with CheckBalanceAck.

struct GetSalaryNotice {
  static constexpr auto id = XQ_GETSALARY_NOTICE;
  int32_t salary = 0;  // the new SP balance
  FIELDS(salary)
};

struct IncreaseMoneyNotice {  // SP in place of a prize that the player already owns permanently; the prize follows
  static constexpr auto id = XQ_INCREASEMONEY_NOTICE;
  int32_t added = 0;  // already part of the balance in GetSalaryNotice
  FIELDS(added)
};

struct BuyWareSerialNotice {  // two more weapon sets
  static constexpr auto id = XQ_BUYWARESERIAL_NOTICE;
  std::array<int32_t, 2> sets = {};
  FIELDS(sets)
};

struct RewardItemNotice {
  static constexpr auto id = XQ_REWARDITEM_NOTICE;
  struct WebItem {
    static constexpr uint8_t kind = 0;
    int32_t timeleft = 0;
    uint32_t code = 0;
    FIELDS(timeleft, code)
  };
  struct Weapon {
    static constexpr uint8_t kind = 1;
    int32_t timeleft = 0;
    std::string code;
    int32_t serial = 0;
    uint8_t itemvalue = 0;
    FIELDS(timeleft, code, serial, itemvalue)
  };
  struct Costume {
    static constexpr uint8_t kind = 2;
    int32_t timeleft = 0;
    std::string code;
    int32_t serial = 0;
    FIELDS(timeleft, code, serial)
  };
  struct ByMail {
    static constexpr uint8_t kind = 3;
    FIELDS(Skipped<int32_t>())
  };
  struct ByMailToo {
    static constexpr uint8_t kind = 4;
    FIELDS(Skipped<int32_t>())
  };
  struct SupplyKeys {
    static constexpr uint8_t kind = 11;
    int32_t count = 0;
    FIELDS(count)
  };
  std::variant<std::monostate, WebItem, Weapon, Costume, ByMail, ByMailToo, SupplyKeys> reward;
  FIELDS(Skipped<uint16_t>(), reward)
};

// A reward that is granted immediately. Several events use this layout.
struct EventReward {
  struct Item {
    static constexpr uint8_t kind = 1;
    int32_t serial = 0;
    std::string code;
    uint32_t timeleft = 0;
    uint16_t days = 0;  // added
    FIELDS(serial, code, timeleft, days)
  };
  struct WebItem {
    static constexpr uint8_t kind = 2;
    struct ForDays {
      static constexpr uint8_t kind = 4;
      uint32_t code = 0;
      uint32_t timeleft = 0;
      uint32_t days = 0;
      FIELDS(code, timeleft, days)
    };
    struct Piece {
      static constexpr uint8_t kind = 6;
      uint32_t code = 0;
      uint32_t days = 0;
      FIELDS(code, days)
    };
    std::variant<std::monostate, ForDays, Piece> item;
    FIELDS(item)
  };
  std::variant<std::monostate, Item, WebItem> reward;
  FIELDS(Skipped<uint8_t>(), Skipped<int32_t>(), Skipped<uint8_t>(), reward)
};
