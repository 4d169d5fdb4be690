/*
 * Works out which daily missions can be claimed from the player's missions, the progress record
 * and the list of rewards. They arrive separately, so the answers are complete once all three are
 * in place. The bonus for finishing everything is looked up under the type allMissions in the same
 * lists. MarkTaken changes the local list, ahead of a fresh one.
 */
#include "game/lobby/events/daily_missions.h"

#include <algorithm>

#include "game/common/data/csv_manager.h"
#include "messages/find.h"

const MissionKind* DailyMissions::Find(int type) { return FindBy(missionKinds, &MissionKind::type, type); }
int DailyMissions::RewardOf(int type) const {
  const IngameMissionReward* reward = FindBy(rewards, &IngameMissionReward::type, type);
  return reward ? reward->item : 0;
}
bool DailyMissions::CanClaim(const IngameMission& mission) const {
  const MissionKind* kind = Find(mission.type);
  return kind && !IsTaken(mission) && record.Progress(*kind) == kind->target;
}
bool DailyMissions::HasUnclaimed() const {
  // The bonus needs three things: all missions done, a reward listed for it, and no entry that
  // marks it as taken.
  return std::any_of(missions.begin(), missions.end(), [this](auto& mission) { return CanClaim(mission); }) ||
         (AllDone() && RewardOf(allMissions) && !IsBonusTaken());
}
bool DailyMissions::AllDone() const {
  // A type the game doesn't know counts as done, so it can't block the bonus.
  const auto isDone = [this](auto& mission) { return !Find(mission.type) || IsTaken(mission) || CanClaim(mission); };
  // all_of is true for an empty list, so without the first test the missions would seem done
  // before they arrive.
  return !missions.empty() && std::all_of(missions.begin(), missions.end(), isDone);
}
bool DailyMissions::IsBonusTaken() const {
  const IngameMission* all = FindBy(missions, &IngameMission::type, allMissions);
  return all && IsTaken(*all);
}
void DailyMissions::MarkTaken(int type) {
  if (IngameMission* mission = FindBy(missions, &IngameMission::type, type)) mission->validity = "Y";
}
DailyMissions& DailyMissions::OfPlayer() {
  static DailyMissions ofPlayer;
  return ofPlayer;
}

std::string MissionRewardName(int item) {
  const std::string id = std::to_string(item);
  // The tables are tried in order and the first name that isn't empty wins; the result is empty if
  // none has one.
  std::string name = TableText(CSVList::DailyMission, "ITEMID", id, "ITEM_NAME");
  if (name.empty()) name = TableText(CSVList::ItemShopList, "CID", id, "NAME");
  if (name.empty()) name = TableText(CSVList::Webitems, "ITEMID", id, "NAME");
  return name.empty() ? TableText(CSVList::CapsuleShopList, "ITEMID", id, "NAME") : name;
}
std::string MissionRewardPicture(int item) {
  return TableText(CSVList::Webitems, "ITEMID", std::to_string(item), "FILENAME");
}
