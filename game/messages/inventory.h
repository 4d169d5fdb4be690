#pragma once
#include "game/messages/identifiers.h"
#include "game/messages/records.h"

// What a player does with what he owns. The equipment itself is saved by the messages in account.h.

struct SellItemReq {
  static constexpr auto id = XQ_SELLITEM_REQ;
  int32_t serial = 0;
  FIELDS(serial)
};

struct SellItemAck {
  static constexpr auto id = XQ_SELLITEM_ACK;
  enum Result : int8_t { Refused = -1, Sold = 1 };
  int8_t result = 0;
  FIELDS(result)
};

struct RepairItemReq {  // paid with SP
  static constexpr auto id = XQ_REPAIRITEM_REQ;
  int32_t serial = 0;
  FIELDS(serial)
};

struct PlatformTotalRepairReq {  // one of all worn weapons, paid with cash
  static constexpr auto id = XQ_PLATFORM_TOTAL_REPAIR_REQ;
  int32_t serial = 0;
  FIELDS(serial)
};

struct RepairItemAck {  // to both
  static constexpr auto id = XQ_REPAIRITEM_ACK;
  enum Result : int8_t { NotNow = -9, Whole = -8, Failed = -7, WholeToo = -4, Closed = -1, Repaired = 1 };
  int8_t result = 0;
  int32_t serial = 0;  // below 0: the result
  FIELDS(result, serial)
};

struct RecycleWeaponReq {
  static constexpr auto id = XQ_RECYCLE_WEAPON_REQ;
  int32_t serial = 0;
  FIELDS(serial, Skipped<int32_t>())
};

struct RecycleWeaponAck {  // what it yields comes by RecycleCoinNotice
  static constexpr auto id = XQ_RECYCLE_WEAPON_ACK;
  int32_t result = 0;  // below 0: refused
  FIELDS(result)
};

struct SetItemAttributeAck {  // SetItemAttributeReq is in sign_in.h
  static constexpr auto id = XQ_SETITEMATTRIBUTE_ACK;
  enum Result : int8_t { Refused = 0, Done = 1 };
  int8_t result = 0;
  FIELDS(result)
};
