// What the reasons to come back bring, from the same tables that the client reads.
#pragma once
#include <string>
#include <vector>

#include "messages/supply_box.h"
#include "servers/accounts/mail.h"

namespace servers {

struct Shared;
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

struct BoxPrize {  // of the supply box
  XQ_SUPPLYBOX_FULL_ITEM_INFO::Type type = {};
  int32_t id = 0;  // ITEMID
  std::string code, name;
  int32_t count = 0;  // with which a season begins
};

struct Prizes {
  explicit Prizes(const std::string& contentFolder);  // a table that isn't there is empty

  std::vector<Prize> attendance, season;  // for each day
  std::vector<Prize> missions;            // for each type, and last for all of them
  std::vector<PassStep> pass;
  std::vector<BoxPrize> supplyBox;
};

// Whatever was won is sent by mail.
void PostPrize(Shared& shared, Account& account, Letter::Title title, const Prize& prize);

}  // namespace servers
