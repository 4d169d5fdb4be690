#pragma once
#include "messages/modes.h"

// A player's results in a match, and the bonuses that apply to the reward.
struct RewardFactors {
  EGameModeType mode = EGameModeType::MODETYPE_SINGLE;
  int players = 0;
  int kills = 0, deaths = 0, suicides = 0, roundWins = 0, missions = 0;
  int rank = 0;  // within the team; 1 = most kills
  int round = 1;
  float timeLeft = 0;
  bool noDeathPenalty = false, pointUp = false, doubleUp = false;
  float addPoint = 0;               // percent
  int eventPoint = 0, eventSP = 0;  // percent
};
struct Reward {
  int point = 0, SP = 0;
};
Reward RewardFor(const RewardFactors& merits);
