// Whatever players do with their money and items, client and servers must agree on what they own.
#include <gtest/gtest.h>

#include <random>

#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/lobby/inventory/item_use.h"
#include "game/lobby/inventory/weapon_actions.h"
#include "game/lobby/shop/buying.h"
#include "messages/capsules.h"
#include "messages/mail.h"
#include "messages/match_start.h"
#include "messages/sign_in.h"
#include "messages/supply_box.h"
#include "online_game.h"
#include "servers/accounts/accounts.h"
#include "servers/base/json_text.h"

namespace {

struct Owned {
  int32_t sp = 0, cash = 0;
  std::map<int32_t, XQ_ITEM> items;
  std::map<uint32_t, XQ_WEBITEM_DATA> webItems;
  std::vector<int32_t> characters;
  size_t weaponSets = 0;
  FIELDS(sp, cash, items, webItems, characters, weaponSets)
};
std::string OwnedOnClient() {
  const LobbyUserData& user = UserInfo::User();
  Owned owned{.sp = user.salary, .cash = user.cash, .weaponSets = user.xq_ware.size()};
  for (const auto& [serial, item] : user.xq_item) owned.items[serial] = item;
  for (const auto& [code, item] : user.xq_webitem) owned.webItems[code] = item;
  for (const XQ_CHARACTER& character : user.xq_character) owned.characters.push_back(character.ig_usn);
  return servers::ToJson(owned);
}
std::string OwnedOnServers(const servers::Account& account) {
  Owned owned{.sp = account.user.salary, .cash = account.user.cash, .weaponSets = account.wares.wares.size()};
  for (const XQ_ITEM& item : account.items.items) owned.items[item.iasn] = item;
  for (const XQ_WEBITEM_DATA& item : account.webItems.items) owned.webItems[item.item_code] = item;
  for (const XQ_CHARACTER& character : account.characters.characters) owned.characters.push_back(character.ig_usn);
  return servers::ToJson(owned);
}

// A rich player who acts at random.
struct RandomShopper : testing::TestWithParam<uint32_t> {
  OnlineGame game;
  std::minstd_rand random{GetParam()};

  size_t Below(size_t end) { return random() % end; }
  template <class List>
  const auto& Any(const List& list) {
    return *std::next(list.begin(), long(Below(list.size())));
  }
  template <class Goods>
  std::string BuyAny(const std::vector<Goods>& goods) {
    const Goods& one = Any(goods);
    if (one.product.empty()) Buy(one, Any(one.offers).id);  // others are for real money
    return "buys " + one.itemName;
  }
  std::string ReceiveLetter() {
    const std::string gifts[] = {"700 SP",       "Moray (7 Days)",    "Parrot (30 Days)",  "Extra Weapon Sets (1 Day)",
                                 "Pearl Box",    "Mystery Crate x2",  "1000 SP Coupon x3", "500 Cash Coupon",
                                 "Painted Tern", "Double Up (3 Days)"};
    const std::string gift = gifts[Below(std::size(gifts))];
    game.servers.Post("recruit", gift);
    PlatformMailReciveReq letter;
    game.servers.Change("recruit", [&](servers::Account& account) { letter.seq = account.mail.last; });
    Send(letter);
    return "receives " + gift;
  }
  std::string UseAny() {
    std::vector<uint16_t> usable;
    for (const auto& [code, item] : UserInfo::User().xq_webitem)
      if (item.item_timeleft >= permanentDays) usable.push_back(uint16_t(code));
    if (usable.empty()) return "uses nothing";
    const uint16_t code = Any(usable);
    ItemUse::Change(code, "1");
    return "uses " + std::to_string(code);
  }
  std::string RemoveAny() {
    std::vector<int> serials;
    for (const auto& [serial, item] : UserInfo::User().xq_item) serials.push_back(serial);
    const int serial = Any(serials);
    Below(2) ? WeaponActions::Sell(serial) : WeaponActions::Dismantle(serial);
    return "sells or dismantles " + std::to_string(serial);
  }
  std::string LetDaysPass() {
    game.servers.SkipDays(int(1 + Below(8)));
    Send(EndClientLoadingReq{});  // as after a match
    return "lets days pass";
  }
  std::string DoAnything() {
    const uint16_t machine = uint16_t(201 + Below(4));
    switch (Below(11)) {
      case 0:
        return BuyAny(Catalogue::Get().weapons);
      case 1:
        return BuyAny(Catalogue::Get().characters);
      case 2:
        return BuyAny(Catalogue::Get().items);
      case 3:
        return BuyAny(Catalogue::Get().cash);
      case 4:
        return Send(UseCapsuleCoinReq{.machine = machine}), "draws a capsule";
      case 5:
        return Send(SupplyBoxUseReq{}), "opens the supply box";
      case 6:
        return LetDaysPass();
      case 7:
        return RemoveAny();
      case 8:
        return UseAny();
      default:
        return ReceiveLetter();
    }
  }
};

}  // namespace

TEST_P(RandomShopper, ClientAndServersAgreeOnWhatIsOwned) {
  game.servers.Change("recruit", [](servers::Account& account) {
    account.user.salary = account.user.cash = 5000000;
    account.purse = {500, 500, 500, 500, 500};
  });
  game.EnterLobby("recruit");
  game.Do("wait 60");
  for (int i = 0; i < 150 && !HasFailure(); ++i) {
    const std::string action = DoAnything();
    game.Do("wait 12");
    if (!game.Message().empty()) game.CloseMessage();
    game.servers.Change(
        "recruit", [&](servers::Account& account) { EXPECT_EQ(OwnedOnClient(), OwnedOnServers(account)) << action; });
  }
}
INSTANTIATE_TEST_SUITE_P(, RandomShopper, testing::Range(1u, 4u));
