// What a player tells is believed when it can be true: he speaks for himself, in real numbers, and does only what his
// life, his side and the mission let him do.
#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/vec2.hpp>

#include "localserver/match/match.h"

namespace localserver {

namespace {

// What players say begins with who it was.
uint16_t SpeakerOf(const Packet& packet) {
  uint16_t user = 0;
  PacketReader(packet.payload).Read(user);
  return user;
}

bool AreReal(glm::vec3 one) { return std::isfinite(one.x) && std::isfinite(one.y) && std::isfinite(one.z); }

constexpr int knives = 111, snipers = 117;  // groups of weapons
constexpr float shotReach = 100, knifeReach = 3, burstReach = 9.1f, throwReach = 60;
constexpr float late = 15;  // metres that somebody may have gone since he was last heard of
constexpr int harmOfAMetre = 50, poison = 3;

bool AreNear(glm::vec3 one, glm::vec3 other, float reach) { return glm::distance(one, other) <= reach + late; }

}  // namespace

const Match::Fighter* Match::Find(uint16_t user) const {
  auto found = fighters.find(user);
  return found == fighters.end() ? nullptr : &found->second;
}

// Honest clients on a bad line must never feel this: it only takes the worth out of lies.

bool Match::CanHaveWalked(Fighter& fighter, glm::vec3 to) const {
  constexpr double untilPlaced = 2;  // after a new life, until his client knows of it
  if (Now() < fighter.lives + untilPlaced && (AreNear(to, fighter.fell, 0) || AreNear(to, fighter.begins, 0)))
    return true;
  return fighter.steps.Take(glm::distance(to, fighter.seen.at), Now());
}

bool Match::IsAt(const Fighter& fighter, Ways::Goal::Kind kind, int index) const {
  constexpr float reach = 3;
  const Ways::Goal* goal = ways.FindGoal(kind, index);
  return goal && AreNear(fighter.seen.at, goal->at, reach);
}

bool Match::CanHaveShot(Fighter& fighter, const FireReq& shot) const {
  constexpr size_t pellets = 10;
  const Weapon* weapon = server.world.goods.FindNamedWeapon(shot.weapon);
  if (!weapon || !fighter.arms.contains(weapon->name) || shot.hits.size() > pellets) return false;
  const bool gun = weapon->group != knives && weapon->shotsAMinute > 0;
  return fighter.shots.Take(gun ? 60. / weapon->shotsAMinute : .7, Now());
}

int Match::MostHarm(const Fighter& fighter, const FireReq& shot, const ShotHit& hit) const {
  const Weapon* weapon = server.world.goods.FindNamedWeapon(shot.weapon);
  const Fighter* victim = Find(hit.victim);
  if (!weapon || !victim) return 0;
  if (!AreNear(fighter.seen.at, victim->seen.at, weapon->group == knives ? knifeReach : shotReach)) return 0;
  return weapon->damage * (weapon->group == snipers ? 2 : 1);
}

int Match::MostHarm(const Fighter& fighter, const BombReq& burst, uint16_t victim) const {
  const Fighter* hurt = Find(victim);
  const bool canBe =
      hurt && AreNear(fighter.seen.at, burst.at, throwReach) && AreNear(hurt->seen.at, burst.at, burstReach);
  return canBe ? int(burstReach * harmOfAMetre) : 0;
}

bool Match::CanBeTrue(uint16_t user, const Fighter& fighter, const Packet& packet) const {
  using enum IngameProtocol;
  constexpr double clocksDiffer = 5;
  const bool lives = fighter.health > 0;
  const auto id = IngameProtocol(packet.id);
  if (id == NG_GAME_PROTOCOL_ALL_AROUND_REQ) return CanBeTrue(user, fighter, Unpack<AllAroundReq>(packet.payload).fact);
  if (id == MISSIONOBJ_EXPLOSION_REQ) return charged && Now() >= explodes - clocksDiffer;
  if (id < Fire) return true;  // of the connection
  if (SpeakerOf(packet) != user) return false;
  if (fighter.watches) return id == EXIT_DURINGPLAY_REQ;
  switch (id) {
    case Fire:
      return lives;
    case DAMAGE_REQ:  // there is poison in one mode alone
      return room.state.room_type == EGameModeType::MODETYPE_EVENT && Unpack<DamageReq>(packet.payload).value <= poison;
    case Move: {
      const auto move = Unpack<MoveReq>(packet.payload);
      constexpr float way = 2, turn = 720;  // more than anybody means
      return AreReal(move.position) && std::abs(move.directionX) <= way && std::abs(move.directionZ) <= way &&
             std::abs(move.yaw) <= turn && std::abs(move.aimAngle) <= turn;
    }
    case ThrowGrenade: {
      const auto grenade = Unpack<ThrowGrenadeReq>(packet.payload);
      return AreReal(grenade.from) && AreReal(grenade.velocity);
    }
    case Bomb:
      return AreReal(Unpack<BombReq>(packet.payload).at);
    case MISSIONOBJ_INSTALL_REQ:
      return lives && SideOf(fighter) == eTEAMFLAG::REDTEAM &&
             IsAt(fighter, Ways::Goal::Charge, Unpack<MissionObjInstallReq>(packet.payload).area);
    case MISSIONOBJ_DISMANTLING_REQ:
      return lives && SideOf(fighter) == eTEAMFLAG::BLUETEAM && IsAt(fighter, Ways::Goal::Charge, charged);
    default:
      return true;
  }
}

bool Match::CanBeTrue(uint16_t user, const Fighter& fighter, const AllAround::Fact& fact) const {
  using namespace AllAround;
  const auto isNew = [this](uint16_t one) { return Find(one) && Now() < Find(one)->isNewUntil; };
  if (const auto* state = std::get_if<UserDataForNewUser>(&fact))
    return room.IsCaptain(user) && isNew(state->newUser) && std::isfinite(state->remainingTime) &&
           std::all_of(state->users.begin(), state->users.end(), [](auto& one) { return AreReal(one.position); });
  if (const auto* scores = std::get_if<TeamWinDataForNewUser>(&fact))
    return room.IsCaptain(user) && isNew(scores->newUser);
  if (fighter.watches) return false;
  const bool robs = phase == Phase::Fight && fighter.health > 0 && SideOf(fighter) == eTEAMFLAG::REDTEAM;
  if (const auto* loot = std::get_if<PlunderDataRun>(&fact)) {
    if (!loot->run) return carrier == user && AreReal(loot->position);
    return robs && loot->user == user && ways.FindGoal(Ways::Goal::Loot, 1) && AreNear(fighter.seen.at, lootAt, 2);
  }
  if (std::holds_alternative<PlunderDataResult>(fact))
    return robs && carrier == user && IsAt(fighter, Ways::Goal::Loot, 2);
  if (std::holds_alternative<EscapeDataResult>(fact)) return robs && IsAt(fighter, Ways::Goal::Boat, 0);
  if (const auto* weapon = std::get_if<PickUp>(&fact)) {
    const Fighter* dead = Find(weapon->dead);
    return weapon->user == user && dead && dead->arms.contains(weapon->weapon);
  }
  const auto* ladder = std::get_if<Ladder>(&fact);
  return ladder && ladder->user == user;  // deaths and new lives are the server's to tell
}

}  // namespace localserver
