// An account's progress in events and daily rewards.
#pragma once
#include <cstdint>
#include <map>
#include <set>
#include <vector>

#include "messages/fields.h"

namespace servers {

struct Attendance {   // for one month
  int32_t month = 0;  // e.g. 202612
  int32_t days = 0;
  int32_t last = 0;  // e.g. 20261224
  FIELDS(month, days, last)
};

struct DailyMissions {
  int32_t day = 0;  // e.g. 20261224
  int32_t matches = 0, seconds = 0, kills = 0, headshots = 0;
  std::vector<int32_t> taken;  // types whose reward has been claimed
  FIELDS(day, matches, seconds, kills, headshots, taken)
};

struct PassState {
  std::vector<int32_t> bought;   // tiers
  std::vector<int32_t> claimed;  // rank * 10 + slot
  FIELDS(bought, claimed)
};

struct Season {
  int32_t days = 0;
  int32_t last = 0;                // e.g. 20261224
  std::vector<int32_t> exchanged;  // ITEMIDs
  FIELDS(days, last, exchanged)
};

struct SupplyBox {
  std::vector<int32_t> inside;  // ITEMIDs
  int32_t kills = 0;            // since the last key
  int32_t newKeys = 0;          // not yet reported to the client
  FIELDS(inside, kills, newKeys)
};

struct EventsOfAccount {
  Attendance attendance;
  DailyMissions missions;
  PassState pass;
  Season season;
  std::vector<std::string> coupons;  // used ones
  bool hasTutorialReward = false;
  FIELDS(attendance, missions, pass, season, coupons, hasTutorialReward)
};

}  // namespace servers
