// The prizes of all events, read from the client's tables.
#pragma once
#include <string>
#include <vector>

#include "messages/supply_box.h"
#include "servers/accounts/mail.h"

namespace servers {

struct Shared;
struct Account;

struct Prize {
  int32_t id = 0;    // ITEMID, which gives the client the name
  std::string name;  // see Goods::FindGift
};

struct PassStep {  // a row of the battle pass
  struct Reward {
    std::string name;
    bool isFree = false;  // available without the pass
  };
  int32_t tier = 0, rank = 0;
  std::vector<Reward> rewards;
};

struct BoxPrize {  // of the supply box
  XQ_SUPPLYBOX_FULL_ITEM_INFO::Type type = {};
  int32_t id = 0;  // ITEMID
  std::string code, name;
  int32_t count = 0;  // stock at the start of a season
};

struct Prizes {
  explicit Prizes(const std::string& contentFolder);  // a missing table counts as empty

  std::vector<Prize> attendance, season;  // one per day
  std::vector<Prize> missions;            // one per type, and the last one for completing all
  std::vector<PassStep> pass;
  std::vector<BoxPrize> supplyBox;
};

// Sends a prize by mail.
void PostPrize(Shared& shared, Account& account, Letter::Title title, const Prize& prize);

}  // namespace servers
