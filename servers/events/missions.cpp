// Daily missions, counted from matches as the servers saw them.
#include "servers/events/missions.h"

#include <algorithm>

#include "messages/events.h"
#include "messages/find.h"
#include "servers/events/supply_box.h"
#include "servers/shop/transactions.h"

namespace servers {

namespace {

// Counts each player's matches towards daily missions and hands out their rewards, plus a bonus
// for finishing them all. CountMatch adds to the day's counts, and the requests read them or claim
// rewards. Counts and claims are reached through Today, which first starts a new day if needed and
// posts what was earned but not claimed on the old one.
constexpr int32_t coinsPerMatch = 2;

PlatformCheckIngameMissionRecordInfoNotice RecordOf(const DailyMissions& today) {
  // Only whole minutes are shown: 119 seconds give 1. The account keeps the seconds, so short
  // matches still add up.
  return {today.matches, today.seconds / 60, today.kills, today.headshots};
}
bool IsTaken(const DailyMissions& today, int32_t type) { return Contains(today.taken, type); }
bool IsDone(const DailyMissions& today, const MissionKind& kind) {
  // The test for equality relies on Progress stopping at the target.
  return RecordOf(today).Progress(kind) == kind.target;
}
bool AreAllDone(const DailyMissions& today) {
  return std::all_of(missionKinds.begin(), missionKinds.end(), [&](auto& kind) { return IsDone(today, kind); });
}

void PostReward(Shared& shared, Account& account, int32_t type) {
  // Mission types start at 1, so type 1 takes the prize at index 0; the bonus prize comes right
  // after those of the missions. Their order must match missionKinds, and at() throws if a prize
  // is missing.
  const size_t prize = type == allMissions ? missionKinds.size() : size_t(type - 1);
  PostPrize(shared, account, Letter::Mission, shared.prizes.missions.at(prize));
}

// The reset has to come first, or yesterday's counts and claims would pass for today's.
DailyMissions& Today(Player& player) {
  ResetMissionsOnNewDay(player.shared, *player.account);
  return player.account->events.missions;
}

void TellMissions(Player& player, const PlatformCheckIngameMissionRewardInfoReq&) {
  const DailyMissions& today = Today(player);
  PlatformCheckIngameMissionRewardInfoNotice notice;
  const auto add = [&](int32_t type) { notice.missions.push_back({type, IsTaken(today, type) ? "Y" : "N"}); };
  for (const MissionKind& kind : missionKinds) add(kind.type);
  add(allMissions);
  player.Send(notice);
}
void TellRecord(Player& player, const PlatformCheckIngameMissionRecordInfoReq&) {
  player.Send(RecordOf(Today(player)));
}
void TellRewards(Player& player, const PlatformIngameMissionRewardItemInfoReq&) {
  const std::vector<Prize>& prizes = player.shared.prizes.missions;
  PlatformIngameMissionRewardItemInfoNotice notice;
  // The reverse of the mapping in PostReward: index 0 is type 1, and the index after the last
  // mission is the bonus.
  for (size_t i = 0; i < prizes.size(); ++i)
    notice.rewards.push_back({i < missionKinds.size() ? int32_t(i) + 1 : allMissions, prizes[i].id});
  player.Send(notice);
}

void Reward(Player& player, int32_t type) {
  // Marked as taken before the prize is posted, so a repeated request finds it taken.
  Today(player).taken.push_back(type);
  PostReward(player.shared, *player.account, type);
}
void TakeReward(Player& player, const PlatformIngameMissionRewardReq& request) {
  using enum PlatformIngameMissionRewardAck::Result;
  const DailyMissions& today = Today(player);
  const MissionKind* kind = FindBy(missionKinds, &MissionKind::type, request.type);
  // The order picks the answer: a claimed mission is reported as taken before its progress is
  // looked at. The null check must stay first, as IsDone uses the mission.
  const auto result = !kind                          ? NoSuchMission
                      : IsTaken(today, request.type) ? Taken
                      : player.SimulatesRefusal()    ? Failed
                      : !IsDone(today, *kind)        ? NotFinished
                                                     : Received;
  if (result == Received) Reward(player, request.type);
  player.Send(PlatformIngameMissionRewardAck{result});
}
void TakeBonus(Player& player, const DailyMissionRewardReq& request) {
  const DailyMissions& today = Today(player);
  // The day must match, so a request for yesterday's bonus sent after midnight is refused; the
  // reset has already posted that bonus if it was earned.
  const bool isEarned =
      request.day == today.day && !IsTaken(today, allMissions) && !player.SimulatesRefusal() && AreAllDone(today);
  if (!isEarned) return player.Send(DailyMissionRewardAck{DailyMissionRewardAck::Refused});
  Reward(player, allMissions);
  player.Send(DailyMissionRewardAck{DailyMissionRewardAck::Received});
}

}  // namespace

void ResetMissionsOnNewDay(Shared& shared, Account& account) {
  DailyMissions& today = account.events.missions;
  if (today.day == shared.clock.Today()) return;
  // The new day is stored before anything is posted, so a second call returns at once and posts
  // nothing twice. The rewards below are judged by the old counts.
  const DailyMissions before = std::exchange(today, {.day = shared.clock.Today()});
  for (const MissionKind& kind : missionKinds)
    if (IsDone(before, kind) && !IsTaken(before, kind.type)) PostReward(shared, account, kind.type);
  // The bonus needs only finished missions, whether or not their own rewards were claimed.
  if (AreAllDone(before) && !IsTaken(before, allMissions)) PostReward(shared, account, allMissions);
}

void CountMatch(Player& player, const MatchCounts& counts) {
  // Starting the day first means that a match counted after midnight belongs wholly to the new
  // day.
  DailyMissions& today = Today(player);
  today.matches += counts.stayed;
  today.seconds += counts.seconds;
  today.kills += counts.kills;
  today.headshots += counts.headshots;
  EarnKeys(player, counts.kills);
  // Leaving early costs the coins and the match count, but time, kills, headshots and keys still
  // count.
  if (counts.stayed) Give(player, {.kind = Gift::EventCoin, .count = coinsPerMatch});
}

const Handlers missionHandlers = {On<TellMissions>(), On<TellRecord>(), On<TellRewards>(), On<TakeReward>(),
                                  On<TakeBonus>()};

}  // namespace servers
