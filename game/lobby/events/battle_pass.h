#pragma once
#include <string>
#include <vector>

#include "messages/battle_pass.h"

// The rewards for reaching ranks, and which of them the player has unlocked and received.
struct BattlePass {
  static constexpr int tiers = 5;
  struct Reward {
    int tier = 0;  // from 1
    int rank = 0;  // required rank
    size_t row = 0;
    int slot = 0;
    bool usePass = false;  // marked as a reward of the pass
    bool isFree = false;   // available without the pass
    bool isBest = false;   // the tier's best reward
    std::string name, picture;
  };
  static const std::vector<Reward>& Rewards();  // in the table's order

  std::vector<BattlePassInfo> battlePassInfo;  // one for each row of the table, followed by those of the SP passes
  enum State { ToClaim, Locked, Received };
  State StateOf(const Reward& reward) const;
  bool IsBought(int tier) const;
  bool HasUnclaimed() const;

  static BattlePass& OfPlayer();
};
