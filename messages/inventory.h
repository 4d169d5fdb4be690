#pragma once
#include "messages/identifiers.h"
#include "messages/records.h"

// Selling, repairing and recycling items. Equipment is saved by the messages in account.h.

struct SellItemReq {
  static constexpr auto id = XQ_SELLITEM_REQ;
  int32_t serial = 0;
  FIELDS(serial)
};

struct SellItemAck {
  static constexpr auto id = XQ_SELLITEM_ACK;
  enum Result : int8_t { Refused = -1, Sold = 1 };
  Result result = {};
  FIELDS(result)
};

// A weapon's durability after a match. The player's last main weapon never wears out completely, so that they can
// always play.
constexpr int32_t DurationAfter(int32_t duration, int32_t wear, bool isLastMain) {
  const int32_t least = isLastMain ? 1 : 0;
  return duration - wear > least ? duration - wear : least;
}

// Repair prices by remaining durability: in SP for a single weapon, in cash per weapon when repairing all.
constexpr int32_t RepairPrice(int32_t duration) { return (fullDurability - duration) / 1000 * 50; }
constexpr int32_t TotalRepairPrice(int32_t duration) { return (fullDurability - duration) / 200; }

struct RepairItemReq {
  static constexpr auto id = XQ_REPAIRITEM_REQ;
  int32_t serial = 0;
  FIELDS(serial)
};

struct PlatformTotalRepairReq {  // sent for each weapon when repairing all
  static constexpr auto id = XQ_PLATFORM_TOTAL_REPAIR_REQ;
  int32_t serial = 0;
  FIELDS(serial)
};

struct RepairItemAck {  // answers both requests
  static constexpr auto id = XQ_REPAIRITEM_ACK;
  enum Result : int8_t { NotNow = -9, IsWhole = -8, Failed = -7, WasWhole = -4, Dropped = -1, Repaired = 1 };
  Result result = {};
  int32_t serial = 0;  // if negative, the result
  FIELDS(result, serial)

  int EffectiveResult() const { return serial < 0 ? serial : result; }
};

// Parts gained by recycling a weapon: core parts for a permanent one, otherwise normal parts.
constexpr int32_t CoreParts(uint16_t timeleft) { return timeleft >= permanentDays ? 1 : 0; }
constexpr int32_t NormalParts(uint16_t timeleft) { return timeleft >= permanentDays ? 0 : timeleft + 1; }

struct RecycleWeaponReq {
  static constexpr auto id = XQ_RECYCLE_WEAPON_REQ;
  int32_t serial = 0;
  FIELDS(serial, Skipped<int32_t>())
};

struct RecycleWeaponAck {  // the new part counts come with RecycleCoinNotice
  static constexpr auto id = XQ_RECYCLE_WEAPON_ACK;
  enum Result : int32_t { Refused = -1, Recycled = 0 };
  Result result = Recycled;
  FIELDS(result)
};

struct SetItemAttributeAck {  // SetItemAttributeReq is in sign_in.h
  static constexpr auto id = XQ_SETITEMATTRIBUTE_ACK;
  enum Result : int8_t { Refused = 0, Done = 1 };
  Result result = Refused;
  FIELDS(result)
};
