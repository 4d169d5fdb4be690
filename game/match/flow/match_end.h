#pragma once
#include "game/match/bodies/character.h"
#include "messages/reward.h"

struct Ingame;

// From the game server's last word to the result. It comes once, whatever is told twice.
class MatchEnd {
 public:
  explicit MatchEnd(Ingame& match) : match(match) {}

  void Stop();
  bool HasCome() const { return stopped; }
  void OpenResult();   // once the server has told what an event adds
  void TellResults();  // once, and before he is out of it

 private:
  Routine Finish();
  Routine ShowResult();
  void PayReward(Character& me) const;
  Merits MeritsOf(const Character& me) const;

  Ingame& match;
  bool stopped = false, opened = false, told = false;
};
