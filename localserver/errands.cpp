// What bots do for their side's mission.
#include "localserver/match.h"

namespace localserver {

void Match::GiveErrand(uint16_t user, Fighter& fighter) {
  using Goal = Ways::Goal;
  constexpr float toPlant = 4;  // seconds, as long as a client needs
  constexpr float toWatch = 8;
  if (!HasMission(room.state.room_type)) return;
  const bool red = SideOf(fighter) == eTEAMFLAG::REDTEAM;
  const bool myTurn = (fighter.pos / 2 + scores[0] + scores[1]) % 2;  // the others look after him
  auto send = [&](glm::vec3 to, float seconds, auto message) {
    fighter.own->Send({to, seconds, [this, user, message] { Take(user, Pack(message)); }});
  };

  const int area = charged ? charged : 1 + user % 2;
  if (const Goal* charge = ways.FindGoal(Goal::Charge, area)) {
    const bool goes = red ? !charged && myTurn : charged;
    if (goes && red) send(charge->at, toPlant, MissionObjInstallReq{user, area});
    if (goes && !red) send(charge->at, toPlant, MissionObjDismantlingReq{user});
  }
  if (!myTurn) return;
  if (const Goal* boat = ways.FindGoal(Goal::Boat, 0)) {
    if (red) send(boat->at, 0, AllAroundReq{AllAround::EscapeDataResult{true}});
    else fighter.own->Send({boat->at, toWatch, [] {}});
  }
  if (!red) return;
  if (const Goal* home = ways.FindGoal(Goal::Loot, 2)) {
    if (carrier == user) send(home->at, 0, AllAroundReq{AllAround::PlunderDataResult{true}});
    if (!carrier) send(lootAt, 0, AllAroundReq{AllAround::PlunderDataRun{true, user}});
  }
}

}  // namespace localserver
