// What a player tells is believed when it can be true: he speaks for himself, in real numbers, and does only what his
// life, his side and the mission let him do.
#include <cmath>

#include "localserver/match.h"

namespace localserver {

namespace {

struct Speaker {
  uint16_t user = 0;
  FIELDS(user)
};

bool AreReal(glm::vec3 one) { return std::isfinite(one.x) && std::isfinite(one.y) && std::isfinite(one.z); }

}  // namespace

bool Match::CanBeTrue(uint16_t user, const Fighter& fighter, const Packet& packet) const {
  using enum IngameProtocol;
  constexpr double clocksDiffer = 5;
  const bool lives = fighter.health > 0;
  const auto id = static_cast<IngameProtocol>(packet.id);
  if (id == NG_GAME_PROTOCOL_ALL_AROUND_REQ) return CanBeTrue(user, fighter, Unpack<AllAroundReq>(packet.payload).fact);
  if (id == MISSIONOBJ_EXPLOSION_REQ) return charged && Now() >= explodes - clocksDiffer;
  if (id < Fire) return true;  // of the connection
  if (Unpack<Speaker>(packet.payload).user != user) return false;
  if (fighter.watches) return id == EXIT_DURINGPLAY_REQ;
  switch (id) {
    case Fire:
      return lives;
    case Move: {
      const auto move = Unpack<MoveReq>(packet.payload);
      return AreReal(move.position) && AreReal({move.directionX, move.yaw, move.directionZ}) &&
             std::isfinite(move.aimAngle);
    }
    case ThrowGrenade: {
      const auto grenade = Unpack<ThrowGrenadeReq>(packet.payload);
      return AreReal(grenade.from) && AreReal(grenade.velocity);
    }
    case Bomb:
      return AreReal(Unpack<BombReq>(packet.payload).at);
    case MISSIONOBJ_INSTALL_REQ:
      return lives && SideOf(fighter) == eTEAMFLAG::REDTEAM &&
             ways.FindGoal(Ways::Goal::Charge, Unpack<MissionObjInstallReq>(packet.payload).area);
    case MISSIONOBJ_DISMANTLING_REQ:
      return lives && SideOf(fighter) == eTEAMFLAG::BLUETEAM;
    default:
      return true;
  }
}

bool Match::CanBeTrue(uint16_t user, const Fighter& fighter, const AllAround::Fact& fact) const {
  using namespace AllAround;
  if (std::holds_alternative<UserDataForNewUser>(fact) || std::holds_alternative<TeamWinDataForNewUser>(fact))
    return room.IsCaptain(user);
  if (fighter.watches) return false;
  const bool robs = fighter.health > 0 && SideOf(fighter) == eTEAMFLAG::REDTEAM;
  if (const auto* loot = std::get_if<PlunderDataRun>(&fact)) {
    if (!loot->run) return carrier == user && AreReal(loot->position);
    return robs && loot->user == user && ways.FindGoal(Ways::Goal::Loot, 1);
  }
  if (std::holds_alternative<PlunderDataResult>(fact)) return robs && carrier == user;
  if (std::holds_alternative<EscapeDataResult>(fact)) return robs && ways.FindGoal(Ways::Goal::Boat, 0);
  if (const auto* weapon = std::get_if<PickUp>(&fact)) return weapon->user == user;
  const auto* ladder = std::get_if<Ladder>(&fact);
  return ladder && ladder->user == user;  // deaths and new lives are the server's to tell
}

}  // namespace localserver
