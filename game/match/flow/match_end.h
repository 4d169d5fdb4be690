#pragma once
#include "game/match/characters/character.h"
#include "messages/reward.h"

struct Ingame;

// Takes the match from the game server's message that it is over to the result screen. Ignores repeated messages.
class MatchEnd {
 public:
  explicit MatchEnd(Ingame& match) : match(match) {}

  void Stop();
  bool HasEnded() const { return hasEnded; }
  bool IsResultFixed() const;  // players who leave from then on are still part of it
  void OpenResult();           // after the server has sent the bonus of an event
  void SendMatchResults();     // once, before the player leaves

 private:
  Routine Finish();
  Routine ShowResult();
  void PayReward();  // once
  RewardFactors RewardFactorsOf(const Character& me) const;

  Ingame& match;
  bool hasEnded = false, isResultOpen = false, isPaid = false, areResultsSent = false;
};
