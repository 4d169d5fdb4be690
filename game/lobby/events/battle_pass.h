#pragma once
#include <string>
#include <vector>

#include "messages/battle_pass.h"

// What the ranks bring, and what the player has of it.
struct BattlePass {
  static constexpr int tiers = 5;
  struct Reward {
    int tier = 0;  // from 1
    int rank = 0;  // that it takes
    size_t row = 0;
    int slot = 0;
    bool usePass = false;  // it is marked as a reward of the pass
    bool isFree = false;   // can be had without it
    bool isBest = false;   // of its tier
    std::string name, picture;
  };
  static const std::vector<Reward>& Rewards();  // in the table's order

  std::vector<BattlePassInfo> battlePassInfo;  // for each row of the table; those of the SP passes come behind
  enum State { ToClaim, Locked, Received };
  State StateOf(const Reward& reward) const;
  bool IsBought(int tier) const;
  bool AnyWaits() const;

  static BattlePass& OfPlayer();
};
