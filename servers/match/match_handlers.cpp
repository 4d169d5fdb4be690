// Handlers of players' messages: what can be true takes effect and is passed on to the others. Each message has a
// function, and a row in the table at the end.
#include <algorithm>

#include "servers/match/match.h"
#include "servers/match/plausibility.h"

namespace servers {

// The entry point for packets from outside. It turns the user number into a Fighter, and an
// unknown number ends here without an answer.
void Match::Receive(uint16_t user, const Packet& packet) {
  if (Fighter* fighter = state.Find(user)) Receive(*fighter, packet);
}

void Match::Receive(Fighter& fighter, const Packet& packet) {
  using enum IngameProtocol;
  constexpr IngameProtocol allowedForSpectators[] = {NG_PLAY_LATENCY_REQ, NG_GAME_PROTOCOL_ALL_AROUND_REQ,
                                                     EXIT_DURINGPLAY_REQ};
  const auto id = IngameProtocol(packet.id);
  // Clients still exchange final positions after the end, so movement is let through, while shots,
  // bursts and the rest no longer count.
  if (state.phase == Phase::Over && id != Move) return;
  // Spectators pass with AllAroundReq whatever fact is inside it. Facts that only a playing
  // fighter may send, such as PickUp and Ladder, therefore test isObserver themselves.
  if (fighter.isObserver && !Contains(allowedForSpectators, id)) return;
  // An id without a row in the table is ignored.
  if (const auto row = messageHandlers.find(packet.id); row != messageHandlers.end())
    row->second(*this, fighter, packet);
}

void Match::Handle(Fighter& fighter, const PlayLatencyReq&) {
  // Goes to the asking client only. The time left can't become negative: a clock that has already
  // ended is reported as 0.
  if (fighter.toClient) fighter.toClient(Pack(PlayLatencyAck{float(std::max(state.clockEndsAt - state.Now(), 0.))}));
  reminders.TellState(fighter);
}

// Ignored in the first seconds, since it may be a late message from the last match. The game server is told separately.
void Match::Handle(Fighter& fighter, const ExitDuringPlayReq&) {
  constexpr double minSeconds = 5;
  // beganAt has no meaning for this match while it is loading, so the phase is checked as well as
  // the time.
  if (state.phase != Phase::Loading && state.Now() > beganAt + minSeconds) Leave(fighter.user);
}

// --- movement

static bool IsReal(const MoveReq& move) {
  // NaN in a direction or an angle is rejected as well, because `<=` is false for it. Turning the
  // tests round to `>` would let it in.
  constexpr float maxDirection = 2, maxAngle = 720;  // more than clients ever send
  return IsReal(move.position) && std::abs(move.directionX) <= maxDirection &&
         std::abs(move.directionZ) <= maxDirection && std::abs(move.yaw) <= maxAngle &&
         std::abs(move.aimAngle) <= maxAngle;
}
// Players can jump from walkable ground onto objects, and from there onto others.
static bool CanBeReached(glm::vec3 place, glm::vec3 waypoint) {
  constexpr float maxHeight = 6, maxOffset = 10;  // metres
  const glm::vec3 off = glm::abs(place - waypoint);
  // Uses the larger of the two sideways offsets instead of their sum or the straight distance.
  // Offsets of 9 and 4 m count as 9 and pass; 11 and 0 m fail.
  return off.y < maxHeight && std::max(off.x, off.z) < maxOffset;
}
// Asking has an effect: a distance that passes the limit is charged to fighter.metres. A second
// call for the same move would charge it twice.
static bool CanHaveWalked(Fighter& fighter, glm::vec3 to, double now) {
  constexpr double graceSeconds = 2;  // after a respawn, until the client knows about it
  // For two seconds after a respawn, messages may still name the place where the fighter was
  // before. That place and the spawn itself are accepted at no cost in metres.
  if (now < fighter.spawnedAt + graceSeconds &&
      (AreNear(to, fighter.placeBefore, 0) || AreNear(to, fighter.spawnPlace, 0)))
    return true;
  // After six seconds of silence, a client reports a lost connection and its player stands still. In longer gaps,
  // players have mostly not been running.
  constexpr double baseDistance = 30, perSecond = 2;  // metres; metres per second
  // The distance starts at the last accepted position. With 5 seconds since the last accepted
  // move, a client's fighter may be less than 30 + 2 * 5 = 40 m away from it.
  const double distance = glm::distance(to, fighter.body.at),
               silence = now - std::max(fighter.movedAt, fighter.spawnedAt);
  // Spend comes last, so a move beyond the limit isn't charged. For fighters without a client, the
  // budget of metres is the only restriction.
  return (!fighter.isClient || distance < baseDistance + perSecond * silence) && fighter.metres.Spend(distance, now);
}

void Match::Handle(Fighter& fighter, const MoveReq& move) {
  if (!IsReal(move)) return;
  const NavigationGraph& navigation = state.navigation;
  // Without navigation data, 0 stands in as the waypoint and the test for reachable places is left
  // out.
  const int waypoint = navigation.IsEmpty() ? 0 : navigation.Nearest(move.position);
  const bool isPossible = navigation.IsEmpty() || CanBeReached(move.position, navigation.At(waypoint));
  // A rejected move changes nothing and isn't passed on, so the others keep seeing the last
  // accepted position.
  if (!isPossible || !CanHaveWalked(fighter, move.position, state.Now())) return;
  // Overwrites all of the body, so isCrouching has to be handed over: a move doesn't contain it,
  // and without this each step would make the fighter stand up.
  fighter.body = {fighter.user, move.position, waypoint, move.directionX != 0 || move.directionZ != 0,
                  fighter.body.isCrouching};
  fighter.trail.Add(move.position, state.Now());
  // Restarts the silence that CanHaveWalked measures. It belongs together with the new position
  // above; setting it for rejected moves would shrink the allowed distance.
  fighter.movedAt = state.Now();
  state.TellRepeatedly(fighter.lastMove, Pack(MoveAck{move}));
}
void Match::Handle(Fighter& fighter, const SitWalkReq& stance) {
  // Kept in the body, where the next move picks it up again.
  fighter.body.isCrouching = stance.sit;
  state.TellRepeatedly(fighter.lastStance, Pack(SitWalkAck{stance}));
}
void Match::Handle(Fighter&, const AnimationReq& animation) { state.TellAll(AnimationAck{animation}); }
void Match::Handle(Fighter& fighter, const InputReq& input) {
  if (input.key >= KeyEvent::Weapon1 && input.key <= KeyEvent::Weapon6) {
    // Weapon1 gives slot 0 and Weapon6 slot 5. Keys outside this range are only passed on.
    fighter.weaponSlot = int32_t(input.key) - int32_t(KeyEvent::Weapon1);
    // Stores a message with both flags set instead of the input itself, so that it names the
    // chosen weapon even if this input had other flags.
    fighter.lastWeapon = {Pack(InputAck{{fighter.user, input.key, true, true}}), RepeatedMessage::maxRepeats};
  }
  state.TellAll(InputAck{input});
}

// --- weapons

void Match::Handle(Fighter& fighter, const WeaponTypeReq& choice) {
  constexpr int32_t sets = 4;
  // A choice of 4 or -1 is ignored, and the fighter keeps the set from before.
  if (choice.set >= 0 && choice.set < sets) fighter.weaponSet = choice.set;
}
// Like poison and bursts below, a shot is first worked out by the damage system, and the kills it
// returns go to HandleKills in the same step.
void Match::Handle(Fighter& fighter, const FireReq& shot) { HandleKills(damage.Apply(fighter, shot)); }
void Match::Handle(Fighter& fighter, const DamageReq& poison) { HandleKills(damage.Apply(fighter, poison)); }
void Match::Handle(Fighter& fighter, const ThrowGrenadeReq& grenade) {
  // Checked before anything is recorded, so an unreal throw reaches neither the damage system nor
  // the other clients.
  if (!IsReal(grenade.from) || !IsReal(grenade.velocity)) return;
  damage.RecordThrow(fighter, grenade);
  state.TellAll(ThrowGrenadeAck{grenade});
}
void Match::Handle(Fighter& fighter, const BombReq& burst) {
  // The position is tested before Spend, so that an unreal burst doesn't use up one that the
  // fighter may still make.
  if (!IsReal(burst.at) || !fighter.bursts.Spend(1, state.Now())) return;
  HandleKills(damage.Apply(fighter, burst));
  // Bots have no screen on which smoke could hide anything, so they must be told where it is. Only
  // bursts within the budget get this far.
  if (burst.type == int32_t(GrenadeType::Smoke)) bots.AddSmoke(burst.at);
}

// --- messages within AllAroundReq

void Match::Handle(Fighter& fighter, const AllAroundReq& request) {
  // Calls the Handle overload for the type held in the request. Types without one go to the
  // template further down.
  std::visit([&](const auto& fact) { Handle(fighter, fact); }, request.fact);
}

void Match::Handle(Fighter& fighter, const AllAround::PickUp& weapon) {
  const Fighter* dead = state.Find(weapon.dead);
  // `user` is compared here because the check in On() sees the request but not the fact inside it.
  // `dead` may name somebody unknown, so the pointer is tested before its weapons are searched.
  if (fighter.isObserver || weapon.user != fighter.user || !dead || !dead->weapons.contains(weapon.weapon)) return;
  fighter.weapons.insert(weapon.weapon);
  // Follows the insertion, so that the new weapon is already among the fighter's weapons when the
  // main one is selected.
  fighter.SelectMainWeapon();
  fighter.pickedUp = weapon.weapon;
  state.TellAll(AllAroundAck{{weapon}});
}
void Match::Handle(Fighter& fighter, const AllAround::Ladder& ladder) {
  if (!fighter.isObserver && ladder.user == fighter.user) state.TellAll(AllAroundAck{{ladder}});
}

// Ties two people together: the sender has to be the room's captain, and the newcomer has to be a
// fighter of this match whose time as a newcomer isn't over.
bool Match::MaySendState(const Fighter& captain, uint16_t newcomer) {
  const Fighter* fighter = state.Find(newcomer);
  return state.room.IsCaptain(captain.user) && fighter && state.Now() < fighter->isNewUntil;
}
void Match::Handle(Fighter& fighter, const AllAround::UserDataForNewUser& data) {
  // The remaining time and each position must be real, since the message is passed on as a whole.
  // With no users listed, only the time is tested.
  const bool isReal = std::isfinite(data.remainingTime) &&
                      std::all_of(data.users.begin(), data.users.end(), [](auto& one) { return IsReal(one.position); });
  if (isReal && MaySendState(fighter, data.newUser)) state.TellAll(AllAroundAck{{data}});
}
void Match::Handle(Fighter& fighter, const AllAround::TeamWinDataForNewUser& scores) {
  if (MaySendState(fighter, scores.newUser)) state.TellAll(AllAroundAck{{scores}});
}

// Messages about the mission. Others, about deaths and respawns, are ignored: the server decides those.
void Match::Handle(Fighter& fighter, const auto& message) {
  // The compiler tests whether mission.Do has an overload for this message. If not, the body is
  // empty, so unhandled facts still compile and do nothing.
  if constexpr (requires { mission.Do(fighter, message); })
    if (const Mission::Winner winner = mission.Do(fighter, message)) EndRound(*winner);
}

// --- the table

// A message's `user` must be its sender.
template <class Message>
std::pair<const uint16_t, Match::MessageHandler> Match::On() {
  // Without captures, the lambda can be stored as an ordinary function pointer. It gets the match
  // as an argument because the table is static and shared by all matches.
  return {uint16_t(Message::id), [](Match& match, Fighter& fighter, const Packet& packet) {
            const auto message = Unpack<Message>(packet.payload);
            // Tested at compile time, so message types without a `user` can use the same template.
            // Handlers reached directly through the table can rely on `user` being the sender.
            if constexpr (requires { message.user; })
              if (message.user != fighter.user) return;
            match.Handle(fighter, message);
          }};
}

// To accept another message, add a row and a Handle overload. The three mission messages at the
// end need no overload of their own, because the template passes them to mission.Do.
const std::map<uint16_t, Match::MessageHandler> Match::messageHandlers = {On<PlayLatencyReq>(),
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
