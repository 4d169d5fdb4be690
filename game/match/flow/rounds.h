#pragma once
#include "game/match/bodies/character.h"
#include "game/match/flow/kill_ledger.h"

struct Ingame;

// Counts kills and rounds as the servers tell them. It never decides that something is over.
class Rounds {
 public:
  explicit Rounds(Ingame& match) : match(match) {}

  KillLedger ledger;

  void Kill(uint16_t killer, uint16_t dead, const std::string& weapon, int kills);
  void End(eTEAMFLAG winner);
  void Start();
  void SetScores(int blue, int red);  // for a player who comes late

 private:
  void ShowScores() const;
  Ingame& match;
};

void StopEverybody();  // until the next round; the match server hears where the player stands
