// The mission of a team match: the bomb, the boat or the loot.
#pragma once
#include <optional>

#include "servers/match/match_state.h"

namespace servers {

class Mission {
 public:
  using Winner = std::optional<eTEAMFLAG>;  // of the round; nullopt = undecided

  explicit Mission(MatchState& state) : state(state) {}
  void Begin();  // at the start of each round
  Winner Update();
  void TimeIsUp();
  void LoseCarrier(const Fighter& fighter);  // no-op unless this fighter carries the loot
  void TellAgain() { state.TellAgain(latest); }
  const RepeatedMessage& Latest() const { return latest; }

  // Handle players' messages about the mission, and ignore impossible ones.
  Winner Do(const Fighter& fighter, const MissionObjInstallReq& plant);
  Winner Do(const Fighter& fighter, const MissionObjDismantlingReq& defuse);
  Winner Do(const Fighter& fighter, const MissionObjExplosionReq& explosion);
  Winner Do(const Fighter& fighter, const AllAround::PlunderDataRun& loot);
  Winner Do(const Fighter& fighter, const AllAround::PlunderDataResult& home);
  Winner Do(const Fighter& fighter, const AllAround::EscapeDataResult& boat);

  int BombArea() const { return bombArea; }     // where the bomb ticks; 0 = nowhere
  uint16_t Carrier() const { return carrier; }  // of the loot; 0 = nobody
  glm::vec3 LootAt() const;

 private:
  bool IsAt(const Fighter& fighter, NavigationGraph::Goal::Kind kind, int index) const;
  bool IsActiveRobber(const Fighter& fighter) const;
  void Drop(glm::vec3 at);
  void Tell(const Packet& packet);

  MatchState& state;
  int bombArea = 0;
  double explodesAt = 0;  // unless a client reports the explosion earlier
  uint16_t carrier = 0;
  glm::vec3 lootAt{0};  // while nobody carries it
  RepeatedMessage latest;
};

}  // namespace servers
