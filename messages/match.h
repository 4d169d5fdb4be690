#pragma once
#include "messages/identifiers.h"
#include "messages/match_all_around.h"
#include "messages/match_enums.h"
#include "messages/match_shot.h"

// Messages between clients and the match server during a match, one per datagram. Players are identified by their
// number in the room; 0 = nobody.

// A request that the server relays to all players, including the sender.
template <class Request>
struct Relayed : Request {
  static constexpr auto id = IngameProtocol(uint16_t(Request::id) + 100);
};

// --- the connection

struct EnterReq {
  static constexpr auto id = IngameProtocol::NG_ENTER_REQ;
  uint16_t user = 0;
  int32_t room = 0;  // channel * 10000 + room number
  int32_t reconnect = 0;
  int64_t account = 0;
  eTEAMFLAG team = eTEAMFLAG::REDTEAM;
  std::string clan;
  uint8_t pos = 0;
  FIELDS(user, room, reconnect, account, team, clan, pos)
};

struct EnterAck {
  static constexpr auto id = IngameProtocol::NG_ENTER_ACK;
  uint16_t user = 0;
  FIELDS(user)
};

struct PlayLatencyReq {
  static constexpr auto id = IngameProtocol::NG_PLAY_LATENCY_REQ;
  FIELDS()
};

struct PlayLatencyAck {
  static constexpr auto id = IngameProtocol::NG_PLAY_LATENCY_ACK;
  float remainingTime = 0;  // of the match, in seconds
  FIELDS(remainingTime)
};

// Here the server sends the Ack, and the client answers with the Req.
struct AliveCheckAck {
  static constexpr auto id = IngameProtocol::NG_ALIVE_CHECK_ACK;
  FIELDS()
};

struct AliveCheckReq {
  static constexpr auto id = IngameProtocol::NG_ALIVE_CHECK_REQ;
  bool dead = false;
  FIELDS(dead)
};

struct ExitDuringPlayReq {
  static constexpr auto id = IngameProtocol::EXIT_DURINGPLAY_REQ;
  uint16_t user = 0;
  FIELDS(user)
};
using ExitDuringPlayAck = Relayed<ExitDuringPlayReq>;

struct NetDisconAck {
  static constexpr auto id = IngameProtocol::NG_NETDISCON_ACK;
  uint16_t user = 0;
  uint8_t out = 0;  // 0 = still in the match
  FIELDS(user, out)
};

struct UserForcedDisconnectNotice {
  static constexpr auto id = IngameProtocol::NG_USER_FORCED_DISCONNECT_NOTICE;
  FIELDS()
};

struct TimerAck {
  static constexpr auto id = IngameProtocol::NG_TIMER_ACK;
  float time = 0;  // countdown in seconds
  FIELDS(time)
};

// --- characters

struct MoveReq {
  static constexpr auto id = IngameProtocol::Move;
  uint16_t user = 0;
  glm::vec3 position{0};
  float yaw = 0;
  float directionX = 0;
  float directionZ = 0;
  float aimAngle = 0;
  FIELDS(user, position, yaw, directionX, directionZ, aimAngle)
};
using MoveAck = Relayed<MoveReq>;

struct InputReq {
  static constexpr auto id = IngameProtocol::Input;
  uint16_t user = 0;
  KeyEvent key = KeyEvent::None;
  bool down = true;
  bool exceptMine = false;  // ignored by the sender's own client
  FIELDS(user, key, down, exceptMine)
};
using InputAck = Relayed<InputReq>;

struct AnimationReq {
  static constexpr auto id = IngameProtocol::Animation;
  uint16_t user = 0;
  AnimationType animation = AnimationType::None;
  ThirdType pose = ThirdType::None;
  FIELDS(user, animation, pose)
};
using AnimationAck = Relayed<AnimationReq>;

struct SitWalkReq {
  static constexpr auto id = IngameProtocol::SitWalk;
  uint16_t user = 0;
  bool sit = false;
  bool walk = false;
  FIELDS(user, sit, walk)
};
using SitWalkAck = Relayed<SitWalkReq>;

struct WeaponTypeReq {
  static constexpr auto id = IngameProtocol::WeaponType;
  uint16_t user = 0;
  int32_t set = 0;
  FIELDS(user, set)
};

// --- damage. Replies have the victim's remaining health in the field of the damage.

struct FireReq {
  static constexpr auto id = IngameProtocol::Fire;
  uint16_t user = 0;
  std::string weapon;
  std::vector<ShotHit> hits;
  FIELDS(user, weapon, Counted<int32_t>(hits))
};
using FireAck = Relayed<FireReq>;

struct ThrowGrenadeReq {
  static constexpr auto id = IngameProtocol::ThrowGrenade;
  uint16_t user = 0;
  GrenadeType type = GrenadeType::None;
  glm::vec3 from{0};
  glm::vec3 velocity{0};
  std::string name;
  int32_t damage = 0;
  FIELDS(user, type, from, velocity, name, damage)
};
using ThrowGrenadeAck = Relayed<ThrowGrenadeReq>;

// A grenade exploded.
struct BombReq {
  static constexpr auto id = IngameProtocol::Bomb;
  uint16_t user = 0;
  int32_t type = 0;  // a GrenadeType
  std::vector<uint16_t> victims;
  std::vector<int32_t> damage;  // for each victim
  std::string weapon;
  std::string effect;
  glm::vec3 at{0};
  FIELDS(user, type, Counted<int32_t>(victims), SameCount(victims, damage), weapon, effect, at)
};
struct BombAck {
  static constexpr auto id = Relayed<BombReq>::id;
  uint16_t user = 0;
  int32_t type = 0;
  std::vector<uint16_t> victims;
  std::vector<int32_t> healthLeft;  // of each victim
  std::string weapon;
  std::string effect;
  glm::vec3 at{0};
  FIELDS(user, type, Counted<int32_t>(victims), SameCount(victims, healthLeft), weapon, effect, at)
};

struct DamageReq {
  static constexpr auto id = IngameProtocol::DAMAGE_REQ;
  uint16_t user = 0;
  uint16_t victim = 0;
  int32_t damage = 0;
  std::string weapon;
  FIELDS(user, victim, damage, weapon)
};
struct DamageAck {
  static constexpr auto id = Relayed<DamageReq>::id;
  uint16_t user = 0;
  uint16_t victim = 0;
  int32_t healthLeft = 0;
  std::string weapon;
  FIELDS(user, victim, healthLeft, weapon)
};

// Only sent in solo training; in a match the server decides who was killed.
struct KillInfoReq {
  static constexpr auto id = IngameProtocol::KILL_INFO;
  uint16_t killer = 0;
  uint16_t dead = 0;
  std::string weapon;
  bool headshot = false;
  FIELDS(killer, dead, weapon, headshot)
};

struct KillInfoAck {
  static constexpr auto id = IngameProtocol::KILL_INFO_ACK;
  uint16_t killer = 0;
  uint16_t dead = 0;
  std::string weapon;
  bool headshot = false;
  int32_t kills = 0;  // of the killer
  FIELDS(killer, dead, weapon, headshot, kills)
};

// --- the mission's bomb

struct MissionObjInstallReq {
  static constexpr auto id = IngameProtocol::MISSIONOBJ_INSTALL_REQ;
  uint16_t user = 0;
  int32_t area = 0;  // 1 or 2
  FIELDS(user, area)
};
using MissionObjInstallAck = Relayed<MissionObjInstallReq>;

struct MissionObjDismantlingReq {
  static constexpr auto id = IngameProtocol::MISSIONOBJ_DISMANTLING_REQ;
  uint16_t user = 0;
  FIELDS(user)
};
using MissionObjDismantlingAck = Relayed<MissionObjDismantlingReq>;

struct MissionObjExplosionReq {
  static constexpr auto id = IngameProtocol::MISSIONOBJ_EXPLOSION_REQ;
  FIELDS()
};
using MissionObjExplosionAck = Relayed<MissionObjExplosionReq>;

// --- small updates

struct AllAroundReq {
  static constexpr auto id = IngameProtocol::NG_GAME_PROTOCOL_ALL_AROUND_REQ;
  AllAround::Fact fact;
  FIELDS(fact)
};
using AllAroundAck = Relayed<AllAroundReq>;
