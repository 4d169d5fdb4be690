#pragma once
#include "messages/identifiers.h"
#include "messages/records.h"

// What a player does with what he owns. The equipment itself is saved by the messages in account.h.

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

// What a match leaves of a weapon. The last one with which one can fight is never worn out: nobody is kept from
// playing.
constexpr int32_t DurationAfter(int32_t duration, int32_t wear, bool isLastMain) {
  const int32_t least = isLastMain ? 1 : 0;
  return duration - wear > least ? duration - wear : least;
}

// What a repair costs, by how much is left of the weapon: in SP, or in cash as one of all.
constexpr int32_t RepairPrice(int32_t duration) { return (fullDurability - duration) / 1000 * 50; }
constexpr int32_t TotalRepairPrice(int32_t duration) { return (fullDurability - duration) / 200; }

struct RepairItemReq {
  static constexpr auto id = XQ_REPAIRITEM_REQ;
  int32_t serial = 0;
  FIELDS(serial)
};

struct PlatformTotalRepairReq {  // for each weapon, when all are repaired
  static constexpr auto id = XQ_PLATFORM_TOTAL_REPAIR_REQ;
  int32_t serial = 0;
  FIELDS(serial)
};

struct RepairItemAck {  // to both
  static constexpr auto id = XQ_REPAIRITEM_ACK;
  enum Result : int8_t { NotNow = -9, IsWhole = -8, Failed = -7, WasWhole = -4, Dropped = -1, Repaired = 1 };
  Result result = {};
  int32_t serial = 0;  // or the result, when it is below 0
  FIELDS(result, serial)

  int Meant() const { return serial < 0 ? serial : result; }
};

// What a weapon yields: core parts where it was there for good, else normal parts.
constexpr int32_t CoreParts(uint16_t timeleft) { return timeleft >= forEver ? 1 : 0; }
constexpr int32_t NormalParts(uint16_t timeleft) { return timeleft >= forEver ? 0 : timeleft + 1; }

struct RecycleWeaponReq {
  static constexpr auto id = XQ_RECYCLE_WEAPON_REQ;
  int32_t serial = 0;
  FIELDS(serial, Skipped<int32_t>())
};

struct RecycleWeaponAck {  // what it yields comes by RecycleCoinNotice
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
