// What bots do for their side's mission.
#include "localserver/match/match.h"

namespace localserver {

using Goal = Ways::Goal;

void Match::GiveErrand(uint16_t user, Fighter& fighter) {
  if (!HasMission(room.state.room_type)) return;
  if (SideOf(fighter) == eTEAMFLAG::REDTEAM) Attack(user, fighter);
  else Defend(user, *fighter.own);
}

constexpr float toPlant = 4;  // seconds, and to defuse; as long as a client needs

void Match::Attack(uint16_t user, const Fighter& fighter) {
  auto send = [&](glm::vec3 to, float seconds, auto message) {
    fighter.own->Send({to, seconds, [this, user, message] { Take(user, Pack(message)); }});
  };
  if (charged) return fighter.own->Guard(ways.FindGoal(Goal::Charge, charged)->at);
  const bool myTurn = (fighter.pos / 2 + scores[0] + scores[1]) % 2;  // the others look after him
  if (!myTurn) return;
  const int area = 1 + user % 2;
  if (const Goal* charge = ways.FindGoal(Goal::Charge, area))
    send(charge->at, toPlant, MissionObjInstallReq{user, area});
  if (const Goal* boat = ways.FindGoal(Goal::Boat, 0))
    send(boat->at, 0, AllAroundReq{AllAround::EscapeDataResult{true}});
  if (const Goal* home = ways.FindGoal(Goal::Loot, 2)) {
    if (carrier == user) send(home->at, 0, AllAroundReq{AllAround::PlunderDataResult{true}});
    if (!carrier) send(lootAt, 0, AllAroundReq{AllAround::PlunderDataRun{true, user}});
  }
}

void Match::Defend(uint16_t user, BotFighter& bot) {
  if (const Goal* charge = ways.FindGoal(Goal::Charge, charged ? charged : 1 + user % 2)) {
    if (!charged) return bot.Guard(charge->at);
    bot.Send({charge->at, toPlant, [this, user] { Take(user, Pack(MissionObjDismantlingReq{user})); }});
  }
  if (const Goal* boat = ways.FindGoal(Goal::Boat, 0)) bot.Guard(boat->at);
  if (ways.FindGoal(Goal::Loot, 1)) bot.Guard(carrier ? fighters.at(carrier).seen.at : lootAt);
}

}  // namespace localserver
