#include "servers/match/mission.h"

#include "messages/match_rules.h"
#include "servers/match/claims.h"

namespace servers {

using Goal = Ways::Goal;
using enum eTEAMFLAG;

void Mission::Begin() {
  chargedArea = carrier = 0;
  latest = {};
  if (const Goal* loot = battle.ways.FindGoal(Goal::Loot, 1)) lootAt = loot->at;
}

Mission::Winner Mission::Update() {
  if (!chargedArea || battle.Now() < explodesAt) return {};
  chargedArea = 0;
  battle.TellAll(MissionObjExplosionAck{});
  return REDTEAM;
}

void Mission::TimeIsUp() {
  if (battle.ways.FindGoal(Goal::Boat, 0)) battle.TellAll(AllAroundAck{{AllAround::EscapeDataResult{false}}});
}

bool Mission::IsAt(const Fighter& fighter, Goal::Kind kind, int index) const {
  constexpr float reach = 3;
  const Goal* goal = battle.ways.FindGoal(kind, index);
  return goal && AreNear(fighter.body.at, goal->at, reach);
}

void Mission::Tell(const Packet& packet) {
  battle.TellRepeatedly(latest, packet);
  for (Fighter& fighter : battle.fighters)
    if (fighter.bot) fighter.bot->Send({});  // makes bots choose a new task
}

// --- the charge

Mission::Winner Mission::Do(const Fighter& fighter, const MissionObjInstallReq& plant) {
  constexpr double reportDelay = 3;  // seconds to wait for a client's report
  const bool isPossible = battle.phase == Battle::Phase::Fight && !chargedArea && fighter.health > 0 &&
                          battle.SideOf(fighter) == REDTEAM && IsAt(fighter, Goal::Charge, plant.area);
  if (!isPossible) return {};
  chargedArea = plant.area;
  explodesAt = battle.Now() + MatchRules::secondsToExplode + reportDelay;
  Tell(Pack(MissionObjInstallAck{plant}));
  return {};
}
Mission::Winner Mission::Do(const Fighter& fighter, const MissionObjDismantlingReq& defuse) {
  const bool isPossible = chargedArea && fighter.health > 0 && battle.SideOf(fighter) == BLUETEAM &&
                          IsAt(fighter, Goal::Charge, chargedArea);
  if (!isPossible) return {};
  chargedArea = 0;
  battle.TellAll(MissionObjDismantlingAck{defuse});
  return BLUETEAM;
}
Mission::Winner Mission::Do(const Fighter&, const MissionObjExplosionReq&) {
  constexpr double clockTolerance = 5;
  if (battle.Now() >= explodesAt - clockTolerance) explodesAt = battle.Now();
  return Update();
}

// --- loot and boat

bool Mission::IsActiveRobber(const Fighter& fighter) const {
  return battle.phase == Battle::Phase::Fight && fighter.health > 0 && battle.SideOf(fighter) == REDTEAM;
}

glm::vec3 Mission::LootAt() const {
  const Fighter* fighter = carrier ? battle.Find(carrier) : nullptr;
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
  const bool isPossible = !carrier && IsActiveRobber(fighter) && loot.user == fighter.user &&
                          battle.ways.FindGoal(Goal::Loot, 1) && AreNear(fighter.body.at, lootAt, reach);
  if (!isPossible) return {};
  carrier = fighter.user;
  Tell(Pack(AllAroundAck{{loot}}));
  return {};
}
Mission::Winner Mission::Do(const Fighter& fighter, const AllAround::PlunderDataResult& home) {
  if (!IsActiveRobber(fighter) || carrier != fighter.user || !IsAt(fighter, Goal::Loot, 2)) return {};
  battle.TellAll(AllAroundAck{{home}});
  return home.result ? Winner(REDTEAM) : Winner();
}
Mission::Winner Mission::Do(const Fighter& fighter, const AllAround::EscapeDataResult& boat) {
  if (!IsActiveRobber(fighter) || !IsAt(fighter, Goal::Boat, 0)) return {};
  battle.TellAll(AllAroundAck{{boat}});
  return boat.result ? Winner(REDTEAM) : Winner();
}

}  // namespace servers
