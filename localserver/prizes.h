// What the reasons to come back bring, from the same tables that the client reads.
#pragma once
#include <string>
#include <vector>

#include "localserver/mail.h"

namespace localserver {

struct World;
struct Account;

struct Prize {
  int32_t id = 0;    // ITEMID, by which the client finds the name
  std::string name;  // of the gift
};

struct PassStep {  // a row of the battle pass
  struct Reward {
    std::string name;
    bool isFree = false;  // to be had without the pass
  };
  int32_t tier = 0, rank = 0;
  std::vector<Reward> rewards;
};

struct Prizes {
  explicit Prizes(const std::string& contentFolder);  // a table that isn't there is empty

  std::vector<Prize> attendance, season;  // for each day
  std::vector<Prize> missions;            // for each type, and last for all of them
  std::vector<PassStep> pass;
};

// Whatever was won is sent by mail.
void PostPrize(World& world, Account& account, Letter::Title title, const Prize& prize);

}  // namespace localserver
