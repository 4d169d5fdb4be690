#pragma once
#include "messages/identifiers.h"
#include "messages/records.h"

// The shop's capsule machines. The shop only opens once the server has sent their contents.

struct SUB_CAPSULE_INFO {  // a prize
  uint8_t type = 0;
  uint8_t rare = 0;  // 1 = top prize
  uint32_t cid = 0;
  uint16_t day = 0;
  uint16_t count = 0;  // capsules left with this prize
  FIELDS(type, rare, cid, day, count)

  bool IsWeapon() const { return type == 1 || type == 4; }
};

struct CAPSULE_INFO {
  uint16_t capsule_id = 0;
  bool iscash = false;  // takes cash coins instead of SP coins
  uint16_t current_capsule_count = 0;
  uint16_t shake_count = 0;
  std::vector<SUB_CAPSULE_INFO> sub_capsule_info;
  FIELDS(capsule_id, Skipped<uint8_t>(), iscash, Skipped<uint8_t>(), Skipped<uint16_t>(), current_capsule_count,
         Skipped<uint8_t>(), Skipped<uint8_t>(), shake_count, Skipped<uint16_t>(), Counted<uint8_t>(sub_capsule_info))
};

struct CapsuleShopTotalItemInfoNotice {
  static constexpr auto id = XQ_CAPSULESHOPTOTALITEMINFO_NOTICE;
  std::vector<CAPSULE_INFO> machines;
  FIELDS(Skipped<uint8_t>(), Counted<uint8_t>(machines))
};

struct CapsuleShopUpdateItemInfoNotice {  // what is left after a draw
  static constexpr auto id = XQ_CAPSULESHOPUPDATE_ITEMINFO_NOTICE;
  struct Left {
    uint32_t cid = 0;
    uint16_t count = 0;
    FIELDS(Skipped<uint8_t>(), cid, count)
  };
  uint8_t machine = 0;
  uint16_t current_capsule_count = 0;
  uint16_t shake_count = 0;
  std::vector<Left> prizes;
  FIELDS(machine, current_capsule_count, shake_count, Counted<uint8_t>(prizes))
};

struct CapsuleCoinCountNotice {  // the player's new totals
  static constexpr auto id = XQ_CAPSULE_COINCOUNT_NOTICE;
  int32_t salary = 0;
  uint32_t sp_coin = 0;
  uint32_t cash_coin = 0;
  FIELDS(salary, sp_coin, cash_coin)
};

struct UseCapsuleCoinReq {  // draws one capsule
  static constexpr auto id = XQ_USE_CAPSULECOIN_REQ;
  bool iscash = false;
  uint16_t machine = 0;
  FIELDS(iscash, machine)
};

struct ShakeCapsuleReq {  // draws two capsules and keeps the better one; also answered by UseCapsuleCoinAck
  static constexpr auto id = XQ_SHAKE_CAPSULE_REQ;
  bool iscash = false;
  uint16_t machine = 0;
  FIELDS(iscash, machine)
};

struct CAPSULE_RESULT_INFO {  // a drawn prize
  template <uint8_t number>
  struct Item {
    static constexpr uint8_t kind = number;
    int32_t item_serial = 0;
    std::string item_code;
    uint32_t totalDay = 0;  // includes the days that the player had left
    uint16_t item_AddDay = 0;
    FIELDS(item_serial, item_code, totalDay, item_AddDay)
  };
  template <uint8_t number>
  struct WebItem {
    static constexpr uint8_t kind = number;
    uint8_t web_Type = 0;  // WebItem::Type: 4 = timed, 6 = counted
    uint32_t web_ID = 0;
    uint32_t totalDay = 0;
    int16_t web_AddDay = 0;
    FIELDS(web_Type, web_ID, totalDay, web_AddDay)
  };
  std::variant<std::monostate, Item<1>, WebItem<2>, WebItem<3>, Item<4>> prize;
  FIELDS(prize)
};

struct UseCapsuleCoinAck {
  static constexpr auto id = XQ_USE_CAPSULECOIN_ACK;
  enum Result : int8_t { Drawn = 0, Refused = -1, ConnectionLost = -8 };  // other negative values are refusals as well
  Result result = Drawn;
  int32_t addSP = 0;
  std::vector<CAPSULE_RESULT_INFO> prizes;
  FIELDS(result, addSP, Counted<uint8_t>(prizes))
};
