// A room's match: lets players in, handles their messages, and runs its rounds until the end. Everything else is in
// separate classes.
#pragma once
#include "servers/match/damage_system.h"
#include "servers/match/match_bots.h"
#include "servers/match/match_state.h"
#include "servers/match/mission.h"
#include "servers/match/reminders.h"

namespace servers {

class Match {
 public:
  Match(GameServer& server, Room& room);

  void Expect(const XQ_GAMEROOM_USERINFO& member);
  bool Expects(uint16_t user) { return state.Find(user); }
  bool IsJoiningLate(uint16_t user);  // is still loading the map of the running match
  int32_t WeaponSetOf(const Player& player);
  void Enter(uint16_t user, std::function<void(const Packet&)> toClient);  // the client has reached the match server
  void Loaded(Player& player);                                             // the client has loaded the map
  void Leave(uint16_t user);
  void Receive(uint16_t user, const Packet& packet);
  void Update();  // called several times a second
  void End();
  bool IsOf(const Room& room) const { return &state.room == &room; }
  const MatchState& State() const { return state; }
  bool IsWorthJoining() const;  // less than half over, so it is worth joining
  bool CanBeRemoved() const;    // some seconds after the end; until then clients still exchange their final positions

 private:
  using Phase = MatchState::Phase;

  // Handlers of players' messages. match_handlers.cpp has their table.
  using MessageHandler = void (*)(Match&, Fighter&, const Packet&);
  template <class Message>
  static std::pair<const uint16_t, MessageHandler> On();
  static const std::map<uint16_t, MessageHandler> messageHandlers;
  void Receive(Fighter& fighter, const Packet& packet);
  void Handle(Fighter& fighter, const PlayLatencyReq& question);
  void Handle(Fighter& fighter, const ExitDuringPlayReq& exit);
  void Handle(Fighter& fighter, const MoveReq& move);
  void Handle(Fighter& fighter, const InputReq& input);
  void Handle(Fighter& fighter, const SitWalkReq& stance);
  void Handle(Fighter& fighter, const AnimationReq& animation);
  void Handle(Fighter& fighter, const WeaponTypeReq& choice);
  void Handle(Fighter& fighter, const ThrowGrenadeReq& grenade);
  void Handle(Fighter& fighter, const BombReq& burst);
  void Handle(Fighter& fighter, const FireReq& shot);
  void Handle(Fighter& fighter, const DamageReq& poison);
  void Handle(Fighter& fighter, const AllAroundReq& fact);
  void Handle(Fighter& fighter, const AllAround::UserDataForNewUser& data);
  void Handle(Fighter& fighter, const AllAround::TeamWinDataForNewUser& scores);
  void Handle(Fighter& fighter, const AllAround::PickUp& weapon);
  void Handle(Fighter& fighter, const AllAround::Ladder& ladder);
  void Handle(Fighter& fighter, const auto& message);  // for the mission
  bool MaySendState(const Fighter& captain, uint16_t newcomer);

  // Rounds, deaths and respawns.
  void Begin();
  void StartRound();
  void StartClock();
  void Spawn(const std::vector<Fighter*>& spawning);
  glm::vec3 SpawnPoint(const Fighter& fighter, size_t spawn) const;
  void PlaceAtSpawn(Fighter& fighter, size_t spawn);
  size_t NextSpawn(const Fighter& fighter) const;
  bool IsFree(const Fighter& fighter, glm::vec3 at) const;
  void HandleKills(const DamageSystem::Kills& kills);
  void HandleKill(KillInfoAck kill);
  void TimeIsUp();
  void EndRoundIfDecided();
  void EndRound(eTEAMFLAG winner);

  MatchState state;
  Mission mission{state};
  DamageSystem damage{state};
  MatchBots bots;
  Reminders reminders{state, mission};
  double firstReadyAt = 0;  // 0 = nobody has loaded yet; from then on, the others get some time
  double beganAt = 0, nextRoundAt = 0, endedAt = 0;
};

}  // namespace servers
