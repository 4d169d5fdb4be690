// Handlers of players' messages: what can be true takes effect and is passed on to the others. Each message has a
// function, and a row in the table at the end.
#include <algorithm>

#include "servers/match/claims.h"
#include "servers/match/match.h"

namespace servers {

// Messages of users who aren't fighters of this match are dropped without an answer.
void Match::Receive(uint16_t user, const Packet& packet) {
  if (Fighter* fighter = battle.Find(user)) Receive(*fighter, packet);
}

void Match::Receive(Fighter& fighter, const Packet& packet) {
  using enum IngameProtocol;
  constexpr IngameProtocol ofWatchers[] = {NG_PLAY_LATENCY_REQ, NG_GAME_PROTOCOL_ALL_AROUND_REQ, EXIT_DURINGPLAY_REQ};
  const auto id = IngameProtocol(packet.id);
  // After the end only movement still gets through, because clients are exchanging their final
  // positions.
  if (battle.phase == Phase::Over && id != Move) return;
  // AllAroundReq is only a wrapper for many kinds of facts. Since observers may send it, handlers
  // of facts that need a character check isObserver again.
  if (fighter.isObserver && !Contains(ofWatchers, id)) return;
  if (const auto row = listeners.find(packet.id); row != listeners.end()) row->second(*this, fighter, packet);
}

void Match::Hear(Fighter& fighter, const PlayLatencyReq&) {
  // If the clock ran out three seconds ago, the answer is 0 and not -3.
  if (fighter.toClient) fighter.toClient(Pack(PlayLatencyAck{float(std::max(battle.clockEndsAt - battle.Now(), 0.))}));
}

// Ignored in the first seconds, since it may be a late message from the last match. The game server is told separately.
void Match::Hear(Fighter& fighter, const ExitDuringPlayReq&) {
  constexpr double late = 5;
  if (battle.phase != Phase::Loading && battle.Now() > beganAt + late) Leave(fighter.user);
}

// --- movement

static bool IsReal(const MoveReq& move) {
  // The limits are written as "at most" so that a NaN fails too: each comparison with it is false.
  constexpr float way = 2, turn = 720;  // more than clients ever send
  return IsReal(move.position) && std::abs(move.directionX) <= way && std::abs(move.directionZ) <= way &&
         std::abs(move.yaw) <= turn && std::abs(move.aimAngle) <= turn;
}
// Players can jump from walkable ground onto objects, and from there onto others.
static bool CanBeReached(glm::vec3 place, glm::vec3 waypoint) {
  constexpr float high = 6, aside = 10;  // metres
  const glm::vec3 off = glm::abs(place - waypoint);
  // Height and sideways distance have separate limits, and sideways it is a square rather than a
  // circle. A place 9 m off in both x and z and 5 m up passes, though it is almost 13 m away on
  // the ground.
  return off.y < high && std::max(off.x, off.z) < aside;
}
// Not a pure check: it takes the distance from the fighter's budget of metres. Call it once per
// move, and after all other checks.
static bool CanHaveWalked(Fighter& fighter, glm::vec3 to, double now) {
  constexpr double untilPlaced = 2;  // after a respawn, until the client knows about it
  // Moves sent before the client learned of its respawn still carry the old place. Both the old
  // and the new place are accepted without measuring, otherwise the jump between them would use up
  // the budget.
  if (now < fighter.spawnedAt + untilPlaced &&
      (AreNear(to, fighter.placeBefore, 0) || AreNear(to, fighter.spawnPlace, 0)))
    return true;
  // After six seconds of silence, a client reports a lost connection and its player stands still. In longer gaps,
  // players have mostly not been running.
  constexpr double inSilence = 30, later = 2;  // metres; metres per second
  // Silence counts from the last accepted move or the last respawn, whichever is later. After 10
  // seconds the limit is 30 + 2 * 10 = 50 m. Rejected moves don't update movedAt, so the limit
  // keeps growing until a move fits.
  const double far = glm::distance(to, fighter.body.at), silent = now - std::max(fighter.movedAt, fighter.spawnedAt);
  // Fighters without a client skip the distance limit but still spend metres. Metres are spent
  // only if the limit was kept.
  return (!fighter.isClient || far < inSilence + later * silent) && fighter.metres.Spend(far, now);
}

void Match::Hear(Fighter& fighter, const MoveReq& move) {
  if (!IsReal(move)) return;
  const Ways& ways = battle.ways;
  // Without any ways, the waypoint is 0 and CanBeReached isn't asked, so moves are limited by
  // distance alone.
  const int waypoint = ways.IsEmpty() ? 0 : ways.Nearest(move.position);
  const bool canBe = ways.IsEmpty() || CanBeReached(move.position, ways.At(waypoint));
  // The order matters: for a place that can't be reached, CanHaveWalked isn't called and no metres
  // are spent.
  if (!canBe || !CanHaveWalked(fighter, move.position, battle.Now())) return;
  // The whole body is replaced. Stance isn't part of a move, so `ducks` is carried over from the
  // last SitWalkReq.
  fighter.body = {fighter.user, move.position, waypoint, move.directionX != 0 || move.directionZ != 0,
                  fighter.body.ducks};
  fighter.trail.Add(move.position, battle.Now());
  // Set only for accepted moves, like the position, so that CanHaveWalked measures distance and
  // silence from the same move.
  fighter.movedAt = battle.Now();
  battle.TellNews(fighter.lastMove, Pack(MoveAck{move}));
}
void Match::Hear(Fighter& fighter, const SitWalkReq& stance) {
  fighter.body.ducks = stance.sit;
  battle.TellNews(fighter.lastStance, Pack(SitWalkAck{stance}));
}
void Match::Hear(Fighter&, const AnimationReq& animation) { battle.TellAll(AnimationAck{animation}); }
void Match::Hear(Fighter& fighter, const InputReq& input) {
  if (input.key >= KeyEvent::Weapon1 && input.key <= KeyEvent::Weapon6) {
    // Slots start at 0, so the key Weapon3 selects slot 2.
    fighter.weaponSlot = int32_t(input.key) - int32_t(KeyEvent::Weapon1);
    // Built anew with both flags true, whatever this input had in them, so the stored message
    // always stands for choosing the weapon.
    fighter.lastWeapon = {Pack(InputAck{{fighter.user, input.key, true, true}}), News::mostTimes};
  }
  battle.TellAll(InputAck{input});
}

// --- weapons

void Match::Hear(Fighter& fighter, const WeaponTypeReq& choice) {
  constexpr int32_t sets = 4;
  // Sets 0 to 3 are valid. Any other number leaves the previous choice in place.
  if (choice.set >= 0 && choice.set < sets) fighter.weaponSet = choice.set;
}
void Match::Hear(Fighter& fighter, const FireReq& shot) { Fall(harm.Judge(fighter, shot)); }
void Match::Hear(Fighter& fighter, const DamageReq& poison) { Fall(harm.Judge(fighter, poison)); }
void Match::Hear(Fighter& fighter, const ThrowGrenadeReq& grenade) {
  if (!IsReal(grenade.from) || !IsReal(grenade.velocity)) return;
  harm.NoteThrow(fighter, grenade);
  battle.TellAll(ThrowGrenadeAck{grenade});
}
void Match::Hear(Fighter& fighter, const BombReq& burst) {
  // An unreal position is rejected first and costs nothing. Each other burst takes one from the
  // budget, and once that is used up, bursts cause neither harm nor smoke.
  if (!IsReal(burst.at) || !fighter.bursts.Spend(1, battle.Now())) return;
  Fall(harm.Judge(fighter, burst));
  if (burst.type == int32_t(GrenadeType::Smoke)) squad.Smoke(burst.at);
}

// --- messages within AllAroundReq

void Match::Hear(Fighter& fighter, const AllAroundReq& request) {
  // The type of the fact picks the overload. Facts without a Hear of their own end up in the
  // generic one below, which only reacts to those the mission knows.
  std::visit([&](const auto& fact) { Hear(fighter, fact); }, request.fact);
}

void Match::Hear(Fighter& fighter, const AllAround::PickUp& weapon) {
  const Fighter* dead = battle.Find(weapon.dead);
  // The sender must be checked here because On() only looks at the outer request, while this
  // `user` is inside the fact. The weapon must be one that the dead fighter had.
  if (fighter.isObserver || weapon.user != fighter.user || !dead || !dead->weapons.contains(weapon.weapon)) return;
  fighter.weapons.insert(weapon.weapon);
  fighter.HoldMain();
  battle.TellAll(AllAroundAck{{weapon}});
}
void Match::Hear(Fighter& fighter, const AllAround::Ladder& ladder) {
  if (!fighter.isObserver && ladder.user == fighter.user) battle.TellAll(AllAroundAck{{ladder}});
}

bool Match::MayTell(const Fighter& captain, uint16_t newcomer) {
  const Fighter* fighter = battle.Find(newcomer);
  // Only the captain may describe the match to a newcomer, and only until the newcomer's
  // isNewUntil has passed.
  return battle.room.IsCaptain(captain.user) && fighter && battle.Now() < fighter->isNewUntil;
}
void Match::Hear(Fighter& fighter, const AllAround::UserDataForNewUser& state) {
  // A single unreal position rejects the whole message. An empty list of users passes.
  const bool isReal = std::isfinite(state.remainingTime) && std::all_of(state.users.begin(), state.users.end(),
                                                                        [](auto& one) { return IsReal(one.position); });
  if (isReal && MayTell(fighter, state.newUser)) battle.TellAll(AllAroundAck{{state}});
}
void Match::Hear(Fighter& fighter, const AllAround::TeamWinDataForNewUser& scores) {
  if (MayTell(fighter, scores.newUser)) battle.TellAll(AllAroundAck{{scores}});
}

// Messages about the mission. Others, about deaths and respawns, are ignored: the server decides those.
void Match::Hear(Fighter& fighter, const auto& deed) {
  // Decided at compile time: for a type that no overload of mission.Do accepts, this function is
  // empty. The round ends only if the deed yields a winner.
  if constexpr (requires { mission.Do(fighter, deed); })
    if (const Mission::Winner winner = mission.Do(fighter, deed)) EndRound(*winner);
}

// --- the table

// A message's `user` must be its sender.
template <class Message>
std::pair<const uint16_t, Match::Listener> Match::On() {
  // The lambda captures nothing, so it converts to the plain function pointer that the table
  // stores. Unpacking happens here, which is why each Hear gets a typed message.
  return {uint16_t(Message::id), [](Match& match, Fighter& fighter, const Packet& packet) {
            const auto message = Unpack<Message>(packet.payload);
            // Messages without a `user` field skip this check. For the others, a wrong user drops
            // the message silently.
            if constexpr (requires { message.user; })
              if (message.user != fighter.user) return;
            match.Hear(fighter, message);
          }};
}

// Each key comes from the message type itself. A new message needs a row here and a Hear, unless
// mission.Do takes it: the last three rows go through the generic overload.
const std::map<uint16_t, Match::Listener> Match::listeners = {On<PlayLatencyReq>(),
                                                              On<ExitDuringPlayReq>(),
                                                              On<MoveReq>(),
                                                              On<InputReq>(),
                                                              On<SitWalkReq>(),
                                                              On<AnimationReq>(),
                                                              On<WeaponTypeReq>(),
                                                              On<FireReq>(),
                                                              On<DamageReq>(),
                                                              On<ThrowGrenadeReq>(),
                                                              On<BombReq>(),
                                                              On<AllAroundReq>(),
                                                              On<MissionObjInstallReq>(),
                                                              On<MissionObjDismantlingReq>(),
                                                              On<MissionObjExplosionReq>()};

}  // namespace servers
