#pragma once
#include <set>

#include "engine/core/steps.h"
#include "game/match/characters/character.h"
#include "messages/match_all_around.h"

struct Ingame;

// Creates and removes the characters of players as they join and leave.
class Players {
 public:
  explicit Players(Ingame& match) : match(match) {}

  Steps CreateAll();                                // for the members of the room, one per step
  void JoinLate(uint16_t user);                     // in modes with rounds, the player waits for the next one
  void Spawned(uint16_t user);                      // a player who may not have a character yet
  void Revive(Character& player, int spawn) const;  // at that point; in a team, at the player's first one
  void Remove(Character& player);                   // the player has left
  // Hides other latecomers, who wait for the next round as well. Until then, they look like everybody else.
  void HideWaiting(const AllAround::UserDataForNewUser& state);

  // Players by team, sorted by kills. Players with equal kills keep their order. A team may be empty.
  Teams Ranked() const;
  void UpdateRanks() const;  // also stores the ranks

 private:
  bool Create(const XQ_GAMEROOM_USERINFO& member, bool isMine);
  void CreateLate(uint16_t user);
  void SendMatchState(uint16_t newUser) const;  // sent by the captain to a player who joins late
  void ColourNames() const;
  Object& SpawnOf(eTEAMFLAG side, uint8_t pos) const;

  Ingame& match;
  std::set<uint16_t> waiting;
};
