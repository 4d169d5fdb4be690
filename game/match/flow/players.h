#pragma once
#include <set>

#include "engine/core/steps.h"
#include "game/match/bodies/character.h"

struct Ingame;

// Makes the players' bodies and takes them away, as they come and go.
class Players {
 public:
  explicit Players(Ingame& match) : match(match) {}

  Steps CreateAll();                                // of the room's members, one in each step
  void ComesLate(uint16_t user);                    // while rounds are played he waits for the next one
  void Spawned(uint16_t user);                      // somebody without a body
  void Revive(Character& player, int spawn) const;  // there, or in a team where he began
  void Remove(Character& player);                   // he has gone

  // The best of each side first; whoever has as many kills as another keeps his place. A side may be empty.
  Teams Ranked() const;
  void ShowRanks() const;  // and write them down

 private:
  bool Create(const XQ_GAMEROOM_USERINFO& member, bool isMine);
  void CreateLate(uint16_t user);
  void TellHowItStands(uint16_t newUser) const;  // the captain, to somebody who comes late
  void ColourNames() const;
  Object& SpawnOf(eTEAMFLAG side, uint8_t pos) const;

  Ingame& match;
  std::set<uint16_t> waiting;
};
