#pragma once
#include <string>
#include <vector>

#include "messages/events.h"

// Today's missions and the player's progress, which the server counts in matches.
struct DailyMissions {
  static const MissionKind* Find(int type);  // null if the game doesn't know it

  std::vector<IngameMission> missions;
  PlatformCheckIngameMissionRecordInfoNotice record;
  std::vector<IngameMissionReward> rewards;
  int claimed = 0;  // type of the mission claimed last

  int RewardOf(int type) const;  // 0 = none
  bool IsTaken(const IngameMission& mission) const { return mission.validity == "Y"; }
  bool CanClaim(const IngameMission& mission) const;  // finished, but its reward wasn't claimed
  bool HasUnclaimed() const;
  bool AllDone() const;
  bool IsBonusTaken() const;
  void MarkTaken(int type);

  static DailyMissions& OfPlayer();
};

// A mission's reward, by its ITEMID.
std::string MissionRewardName(int item);
std::string MissionRewardPicture(int item);  // among the pictures of the shop's items
