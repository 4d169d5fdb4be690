#include "messages/shop.h"

#include <gtest/gtest.h>

#include "messages/account.h"
#include "messages/lobby.h"
#include "messages/possessions.h"
#include "servers/accounts/accounts.h"
#include "sign_in.h"

using namespace servers;

namespace {

// Buys an offer with the given request.
Purchase Buy(RawClient& client, uint16_t request, int32_t offer) {
  switch (request) {
    case XQ_BUYCHARACTER_REQ:
      return client.Ask<BuyCharacterAck>(BuyCharacterReq{offer}).result;
    case XQ_BUYARMS_REQ:
      return client.Ask<BuyArmsAck>(BuyArmsReq{offer}).result;
    case XQ_BUYCASHITEM_REQ:
      return client.Ask<BuyArmsAck>(BuyCashItemReq{offer}).result;
    case XQ_BUYSPITEM_REQ:
      return client.Ask<BuyDirectUseCashItemAck>(BuySpItemReq{offer}).result;
    case XQ_BUYDIRECTUSECASHITEM_REQ:
      return client.Ask<BuyDirectUseCashItemAck>(BuyDirectUseCashItemReq{offer}).result;
    default:
      return client.Ask<BuyCoinAck>(BuyCoinReq{offer < 243000 ? 5 : 6, offer}).result;
  }
}

struct Balance {
  int32_t sp, cash;
  size_t items, characters, webItems;
  auto operator<=>(const Balance&) const = default;
};
Balance Look(Servers& servers, RawClient& client) {
  client.Send(GetDbDataReq{PlatformIdOf(servers, "recruit"), PlatformType::VARNID});
  const auto user = client.Receive<UserDataInDbNotice>();
  const auto characters = client.Receive<CharacterDataInDbNotice>();
  const auto items = client.Receive<ItemDataInDbNotice>();
  const auto webItems = client.Receive<ClientItemNotice>();
  return {user->salary, user->cash, items->items.size(), characters->characters.size(), webItems->items.size()};
}

}  // namespace

TEST(Shop, SellsAtTheServersPriceAndNothingTwice) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  servers.Change("recruit", [](Account& account) {
    account.webItems.items = {{WebItem::MysteryCrate, permanentDays, 254}};
  });
  RawClient recruit = InLobby(servers, "recruit");
  Balance has = Look(servers, recruit);
  EXPECT_EQ(has.sp, 50000);
  EXPECT_EQ(has.cash, 5000);
  const struct {
    const char* what;
    uint16_t request;
    int32_t offer;
    Purchase result;
    Balance change = {};
  } cases[] = {
      {"a weapon", XQ_BUYARMS_REQ, 301800, Purchase::Done, {-1500, 0, 1}},
      {"the same again", XQ_BUYARMS_REQ, 301800, Purchase::OwnedAlready},
      {"a rented weapon", XQ_BUYCASHITEM_REQ, 301821, Purchase::Done, {0, -200, 1}},
      {"a longer rental", XQ_BUYCASHITEM_REQ, 301821, Purchase::Done, {0, -200, 0}},
      {"clothes", XQ_BUYARMS_REQ, 320011, Purchase::Done, {-400, 0, 1}},
      {"a character", XQ_BUYCHARACTER_REQ, 10602, Purchase::Done, {-2000, 0, 0, 1}},
      {"an owned character", XQ_BUYCHARACTER_REQ, 10602, Purchase::OwnedAlready},
      {"an item on sale", XQ_BUYSPITEM_REQ, 310381, Purchase::Done, {-2000, 0, 0, 0, 1}},
      {"a crate", XQ_BUYSPITEM_REQ, 342010, Purchase::Done, {-500}},
      {"more crates than an account can hold", XQ_BUYSPITEM_REQ, 342010, Purchase::OwnedAlready},
      {"an offer for real money", XQ_BUYDIRECTUSECASHITEM_REQ, 380410, Purchase::NotForSale},
      {"a hidden offer", XQ_BUYARMS_REQ, 357870, Purchase::NotForSale},
      {"an unknown offer", XQ_BUYARMS_REQ, -7, Purchase::NotForSale},
      {"a character as if it were a weapon", XQ_BUYARMS_REQ, 10603, Purchase::NotForSale},
      {"a pack that costs too much", XQ_BUYDIRECTUSECASHITEM_REQ, 380110, Purchase::TooPoor},
      {"a pack", XQ_BUYDIRECTUSECASHITEM_REQ, 380170, Purchase::Done, {0, -2900, 1}},
  };
  for (const auto& one : cases) {
    EXPECT_EQ(Buy(recruit, one.request, one.offer), one.result) << one.what;
    const Balance now = Look(servers, recruit);
    const Balance change{now.sp - has.sp, now.cash - has.cash, now.items - has.items, now.characters - has.characters,
                         now.webItems - has.webItems};
    EXPECT_EQ(change, one.change) << one.what << ": " << change.sp << " " << change.cash << " " << change.items;
    has = now;
  }
  EXPECT_EQ(servers.Complaints(), std::vector<std::string>());
}

TEST(RewardedAds, ArePaidFiveTimesADay) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  const auto watch = [&](int ads) {
    int32_t salary = 0;
    for (int i = 0; i < ads; ++i) servers.Ask("recruit", PlatformAdmobRewardReq{});
    servers.Change("recruit", [&](Account& account) { salary = account.user.salary; });
    return salary;
  };
  EXPECT_EQ(watch(7), 51500);
  servers.SkipDays(1);
  EXPECT_EQ(watch(1), 51800);
}
