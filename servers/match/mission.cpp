/*
 * Referees the objectives of a round: planting and defusing the bomb, carrying the loot and
 * escaping by boat. Each Do checks a player's message against the server's own state, ignores it
 * if it's impossible, and otherwise changes that state, tells everybody and returns the winner if
 * this decides the round. Begin has to reset the state before each round, and Update has to be
 * called regularly, because it sets off the bomb when no client reports the explosion.
 */
#include "servers/match/mission.h"

#include "messages/match_rules.h"
#include "servers/match/plausibility.h"

namespace servers {

using Goal = NavigationGraph::Goal;
using enum eTEAMFLAG;

void Mission::Begin() {
  bombArea = carrier = 0;
  // Drops the last round's message, so that TellAgain doesn't repeat it in this one.
  latest = {};
  if (const Goal* loot = state.navigation.FindGoal(Goal::Loot, 1)) lootAt = loot->at;
}

Mission::Winner Mission::Update() {
  if (!bombArea || state.Now() < explodesAt) return {};
  // Cleared first, so that one bomb explodes and wins only once.
  bombArea = 0;
  state.TellAll(MissionObjExplosionAck{});
  return REDTEAM;
}

void Mission::TimeIsUp() {
  if (state.navigation.FindGoal(Goal::Boat, 0)) state.TellAll(AllAroundAck{{AllAround::EscapeDataResult{false}}});
}

bool Mission::IsAt(const Fighter& fighter, Goal::Kind kind, int index) const {
  constexpr float reach = 3;
  // On a map without this goal the answer is false, which rules out the missions that need it.
  const Goal* goal = state.navigation.FindGoal(kind, index);
  return goal && AreNear(fighter.body.at, goal->at, reach);
}

void Mission::Tell(const Packet& packet) {
  state.TellRepeatedly(latest, packet);
  for (Fighter& fighter : state.fighters)
    if (fighter.bot) fighter.bot->Send({});  // makes bots choose a new task
}

// --- the bomb

Mission::Winner Mission::Do(const Fighter& fighter, const MissionObjInstallReq& plant) {
  constexpr double reportDelay = 3;  // seconds to wait for a client's report
  const bool isPossible = state.phase == MatchState::Phase::Fight && !bombArea && fighter.health > 0 &&
                          state.SideOf(fighter) == REDTEAM && IsAt(fighter, Goal::Bomb, plant.area);
  if (!isPossible) return {};
  bombArea = plant.area;
  // Later than the fuse itself, so that a client's report normally comes first and Update is the
  // fallback.
  explodesAt = state.Now() + MatchRules::secondsToExplode + reportDelay;
  Tell(Pack(MissionObjInstallAck{plant}));
  return {};
}
Mission::Winner Mission::Do(const Fighter& fighter, const MissionObjDismantlingReq& defuse) {
  const bool isPossible =
      bombArea && fighter.health > 0 && state.SideOf(fighter) == BLUETEAM && IsAt(fighter, Goal::Bomb, bombArea);
  if (!isPossible) return {};
  bombArea = 0;
  state.TellAll(MissionObjDismantlingAck{defuse});
  return BLUETEAM;
}
Mission::Winner Mission::Do(const Fighter&, const MissionObjExplosionReq&) {
  constexpr double clockTolerance = 5;
  // A report counts from 5 seconds before explodesAt, which is 2 seconds before the fuse runs out.
  // It moves the explosion to now, so Update sets it off at once; an earlier report changes
  // nothing.
  if (state.Now() >= explodesAt - clockTolerance) explodesAt = state.Now();
  return Update();
}

// --- loot and boat

bool Mission::IsActiveRobber(const Fighter& fighter) const {
  return state.phase == MatchState::Phase::Fight && fighter.health > 0 && state.SideOf(fighter) == REDTEAM;
}

glm::vec3 Mission::LootAt() const {
  // If the carrier can't be found among the fighters, the last known place is used.
  const Fighter* fighter = carrier ? state.Find(carrier) : nullptr;
  return fighter ? fighter->body.at : lootAt;
}
void Mission::Drop(glm::vec3 at) {
  carrier = 0;
  lootAt = at;
  Tell(Pack(AllAroundAck{{AllAround::PlunderDataRun{false, 0, at}}}));
}
void Mission::LoseCarrier(const Fighter& fighter) {
  if (carrier == fighter.user) Drop(fighter.body.at);
}

Mission::Winner Mission::Do(const Fighter& fighter, const AllAround::PlunderDataRun& loot) {
  if (!loot.run) {
    if (carrier == fighter.user && IsReal(loot.position)) Drop(loot.position);
    return {};
  }
  constexpr float reach = 2;
  // The user in the message must be the sender, because the message is passed on to everybody as
  // it is. The distance is measured to lootAt, since dropped loot can lie far from its goal.
  const bool isPossible = !carrier && IsActiveRobber(fighter) && loot.user == fighter.user &&
                          state.navigation.FindGoal(Goal::Loot, 1) && AreNear(fighter.body.at, lootAt, reach);
  if (!isPossible) return {};
  carrier = fighter.user;
  Tell(Pack(AllAroundAck{{loot}}));
  return {};
}
Mission::Winner Mission::Do(const Fighter& fighter, const AllAround::PlunderDataResult& home) {
  // Index 2 is where the loot must be brought; index 1 is where it starts.
  if (!IsActiveRobber(fighter) || carrier != fighter.user || !IsAt(fighter, Goal::Loot, 2)) return {};
  state.TellAll(AllAroundAck{{home}});
  return home.result ? Winner(REDTEAM) : Winner();
}
Mission::Winner Mission::Do(const Fighter& fighter, const AllAround::EscapeDataResult& boat) {
  if (!IsActiveRobber(fighter) || !IsAt(fighter, Goal::Boat, 0)) return {};
  state.TellAll(AllAroundAck{{boat}});
  return boat.result ? Winner(REDTEAM) : Winner();
}

}  // namespace servers
