#pragma once
#include <string>
#include <vector>

#include "messages/events.h"

// What the player can do today, and how far he is. The server counts it from his matches.
struct DailyMissions {
  static const MissionKind* Find(int type);  // none: our game doesn't know it

  std::vector<IngameMission> missions;
  PlatformCheckIngameMissionRecordInfoNotice record;
  std::vector<IngameMissionReward> rewards;

  int RewardOf(int type) const;  // 0: none
  bool IsTaken(const IngameMission& mission) const { return mission.validity == "Y"; }
  bool Waits(const IngameMission& mission) const;  // done, and its reward not taken
  bool AnyWaits() const;
  bool AllDone() const;
  bool IsBonusTaken() const;

  static DailyMissions& OfPlayer();
  static inline int dailyItemReward = -1;  // what was claimed last
};

// What a mission brings, by its ITEMID.
std::string MissionRewardName(int item);
std::string MissionRewardPicture(int item);  // among those of the shop's items
