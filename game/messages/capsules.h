#pragma once
#include "game/messages/identifiers.h"
#include "game/messages/records.h"

// The capsule machines of the shop. Whoever enters the shop is told what is in them, and only then does it open.

struct SUB_CAPSULE_INFO {  // a prize
  uint8_t type = 0;        // 1 and 4: a weapon
  uint8_t rare = 0;
  uint32_t cid = 0;
  uint16_t day = 0;
  uint16_t count = 0;  // of its capsules that are left
  FIELDS(type, rare, cid, day, count)
};

struct CAPSULE_INFO {
  uint16_t capsule_id = 0;
  bool iscash = false;  // takes the coins that are bought with cash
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
