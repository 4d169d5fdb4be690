#pragma once
#include "game/match/characters/character.h"
#include "game/match/flow/kill_ledger.h"

struct Ingame;

// Counts kills and rounds as reported by the servers. It never decides itself that something is over.
class Rounds {
 public:
  explicit Rounds(Ingame& match) : match(match) {}

  KillLedger ledger;

  void Kill(uint16_t killer, uint16_t dead, const std::string& weapon, int kills);
  void End(eTEAMFLAG winner);
  void Start();
  void SetScores(int blue, int red);  // for a player who joins late

 private:
  void ShowScores() const;
  Ingame& match;
  int finished = 0;  // rounds; also known to a player who joins between two of them
};

// While off, the player's input is ignored, and InGameSend drops most messages.
void AllowActions(bool on);
void StopAllPlayers();  // until the next round; also reports the player's final position
