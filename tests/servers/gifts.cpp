/*
 * Checks the shop's catalogue and what giving, paying and expiring do to an account. Most tests
 * call the server's functions directly: a name goes through FindGift to Give, which changes the
 * account and returns a Given with the serial and the days left. Time moves by skipping the shared
 * clock, and expired things leave the account when RemoveExpiredRentals runs, so the tests skip
 * first and remove afterwards. The last two tests need a player, because they look at the messages
 * that are sent as well as at the account.
 */
#include "servers/accounts/accounts.h"
#include "servers/shop/transactions.h"

#include <gtest/gtest.h>

#include <fstream>

#include "messages/csv_table.h"
#include "messages/match_start.h"
#include "messages/sign_in.h"
#include "recording_player.h"
#include "servers/app/servers.h"

using namespace servers;

namespace {

// Ids of gifts of kind WebItem. As text they are also the keys of the account's rentals.
constexpr uint32_t doubleUp = 1034, extraWeaponSets = 1017;

// GoogleTest builds a new fixture for each test, so skipped time and gifts don't leak into the
// next one. The account is a reference into shared, which must therefore be declared first.
struct Gifts : testing::Test {
  Shared shared{Options::ForTests(CONTENT_FOLDER)};
  Account& account = shared.accounts.ByName("somebody");

  // The name has to be one that FindGift knows, since value() has nothing to return otherwise.
  Given Get(const std::string& gift) { return Give(shared, account, shared.goods.FindGift(gift).value()); }
};

}  // namespace

TEST_F(Gifts, AllGiftsInTheTablesAreValid) {
  size_t gifts = 0;
  for (const std::string table : {"AttendanceItem", "BattlePassReward", "BattlePassReward2", "CapsuleShopList",
                                  "DailyMission", "EventShopList", "SupplyBox", "XMasAttendanceItem"}) {
    std::ifstream file(CONTENT_FOLDER "/CSV/" + table + ".csv");
    // The empty braces are the end-of-stream iterator, so the whole file is read. A file that
    // can't be opened gives an empty text and no rows.
    const CsvTable rows(std::string(std::istreambuf_iterator<char>(file), {}));
    for (const CsvTable::Row& row : rows.Entries()) {
      for (const char* column : {"ITEM_NAME", "REWARD0_ITEMNAME", "REWARD1_ITEMNAME", "REWARD2_ITEMNAME",
                                 "REWARD3_ITEMNAME", "REWARD4_ITEMNAME", "NAME"}) {
        const std::string name = row.Text(column);
        // In CapsuleShopList a row without a CID names a machine and not a prize, so its name
        // needn't be a gift.
        const bool isMachine = table == "CapsuleShopList" && row.Text("CID").empty();
        if (name.empty() || isMachine) continue;
        EXPECT_TRUE(shared.goods.FindGift(name)) << table << ": " << name;
        ++gifts;
      }
    }
  }
  // Without this the test would pass if the files or columns weren't found, as no name would be
  // checked at all.
  EXPECT_GT(gifts, 100u);
}

TEST_F(Gifts, WeaponsAreFoundByTheNamesUsedInMatches) {
  for (const char* name : {"Frag Grenade", "Frag Grenade_1", "M67_Grenade", "M67_Grenade_1"})
    EXPECT_TRUE(shared.goods.FindNamedWeapon(name)) << name;
  // A bare suffix must not match a weapon with an empty name.
  EXPECT_FALSE(shared.goods.FindNamedWeapon("_1"));
}

TEST_F(Gifts, OffersHaveTheRightGift) {
  // Fields left out of a row keep Gift's defaults and are compared too. The row for 310341 thus
  // expects id 1034 and 7 days, but also the default code and count.
  struct {
    int32_t id;
    Currency currency;
    int32_t price;
    Gift gift;
  } cases[] = {
      {301800, Currency::Sp, 1500, {.kind = Gift::Item, .code = "A0180"}},                // a weapon
      {320012, Currency::Sp, 1200, {.kind = Gift::Item, .code = "B2001", .days = 30}},    // clothes
      {10605, Currency::Cash, 2900, {.kind = Gift::Character, .id = 5}},                  // a character
      {310341, Currency::Cash, 400, {.kind = Gift::WebItem, .id = doubleUp, .days = 7}},  // an item for days
      {342040, Currency::Sp, 500, {.kind = Gift::SupplyKey}},                             //
      {380110, Currency::Cash, 4900, {.kind = Gift::Item, .code = "A5787"}},              // a pack
      {243015, Currency::Sp, 10000, {.kind = Gift::SilverCoin, .count = 5}},              //
      {380410, Currency::RealMoney, 35, {.kind = Gift::Cash, .count = 900}},              //
  };
  for (const auto& one : cases) {
    const Offer* offer = shared.goods.FindOffer(one.id);
    // The offer is dereferenced below, so a missing one has to end the test here.
    ASSERT_TRUE(offer) << one.id;
    EXPECT_EQ(offer->currency, one.currency) << one.id;
    EXPECT_EQ(offer->price, one.price) << one.id;
    EXPECT_EQ(offer->gift.kind, one.gift.kind) << one.id;
    EXPECT_EQ(offer->gift.code, one.gift.code) << one.id;
    EXPECT_EQ(offer->gift.id, one.gift.id) << one.id;
    EXPECT_EQ(offer->gift.days, one.gift.days) << one.id;
    EXPECT_EQ(offer->gift.count, one.gift.count) << one.id;
    EXPECT_TRUE(offer->isSold) << one.id;
  }
  // Being in the catalogue isn't enough to be sold: this offer is found, but isSold is false.
  EXPECT_FALSE(shared.goods.FindOffer(380000)->isSold) << "a free offer";
}

TEST_F(Gifts, RentalsAddUpAndExpire) {
  const int32_t serial = Get("Moray (7 Days)").serial;
  shared.clock.Skip(secondsPerDay / 2);
  // Half a day of the first week is used up, so 6.5 + 7 = 13.5 days remain, which are shown as 14.
  EXPECT_EQ(Get("Moray (7 Days)").timeleft, 14u);
  shared.clock.Skip(13 * secondsPerDay);
  // After 13 more days half a day is left. The item must survive this call and show 1, not 0.
  RemoveExpiredRentals(shared, account);
  ASSERT_TRUE(account.FindItem(serial));
  EXPECT_EQ(account.FindItem(serial)->timeleft, 1);
  Get("Double Up (1 Day)");
  EXPECT_TRUE(HasWebItem(shared, account, doubleUp));
  shared.clock.Skip(secondsPerDay);
  // HasWebItem looks at the time itself: the answer is already no before RemoveExpiredRentals has
  // run.
  EXPECT_FALSE(HasWebItem(shared, account, doubleUp));
  RemoveExpiredRentals(shared, account);
  EXPECT_FALSE(account.FindItem(serial));

  // The rental is gone by now, so this is a new item. Once it is owned for good, neither a rental
  // nor a second copy changes it or adds another serial.
  const Given forGood = Get("Moray");
  EXPECT_EQ(Get("Moray (7 Days)").timeleft, permanentDays) << "already permanent";
  EXPECT_EQ(Get("Moray").serial, forGood.serial);
}

TEST_F(Gifts, ExpiredItemsAreUnequipped) {
  // These references are held while gifts are given. That works with weapons and clothes, but a
  // gift of extra weapon sets grows the list of sets and could leave them dangling.
  XQ_WARE& set = account.wares.wares[0];
  auto& worn = account.characters.characters[0].equip_status;
  const int32_t knife = set.iware[XQ_WARE::Melee];
  set.iware[XQ_WARE::Main] = Get("Moray (7 Days)").serial;
  // The coat ends with the skipped week while the hat has 23 days left, so one slot must be
  // emptied, to 0, and the other kept.
  worn = {Get("Storm Coat (7 Days)").serial, Get("Storm Hat (30 Days)").serial};
  shared.clock.Skip(7 * secondsPerDay);
  RemoveExpiredRentals(shared, account);
  EXPECT_EQ(set.iware[XQ_WARE::Main], 0);
  EXPECT_EQ(set.iware[XQ_WARE::Melee], knife);
  EXPECT_EQ(worn[0], 0);
  EXPECT_NE(worn[1], 0);
}

TEST_F(Gifts, RentedWeaponsDoNotCountAsMainWeapons) {
  // With a duration of 0 the other weapons don't count as usable, which makes A0111 the last main
  // weapon.
  for (XQ_ITEM& item : account.items.items)
    if (item.itemcode != "A0111") item.duration = 0;
  // Looks the item up again on each call, because Get adds items in between and an older pointer
  // might no longer be valid.
  const auto isLast = [&] { return IsLastMain(shared, account, *account.FindItemOf("A0111")); };
  EXPECT_TRUE(isLast());
  Get("Moray (7 Days)");
  EXPECT_TRUE(isLast());
  Get("Moray");
  EXPECT_FALSE(isLast());
}

TEST_F(Gifts, WebItemsAreCountedOrTimed) {
  Get("Mystery Crate x2");
  Get("Mystery Crate");
  // Both gifts land in one entry: 2 + 1 = 3.
  EXPECT_EQ(account.webItems.items.back().item_count, 3);
  const Given sets = Get("Extra Weapon Sets (1 Day)");
  EXPECT_EQ(sets.gift.id, extraWeaponSets);
  EXPECT_EQ(account.wares.wares.size(), 4u);
  // The result lists the numbers of the added sets, so its second one belongs to the account's
  // fourth set.
  EXPECT_EQ(account.wares.wares[3].iwsn, sets.sets[1]);
}

TEST_F(Gifts, BalancesStayWithinTheirLimits) {
  account.user.salary = 100;
  EXPECT_FALSE(Pay(account, Currency::Sp, 101));
  // A negative price would add money, and real money can't be taken from an account, not even 0 of
  // it.
  EXPECT_FALSE(Pay(account, Currency::Sp, -1));
  EXPECT_FALSE(Pay(account, Currency::RealMoney, 0));
  EXPECT_TRUE(Pay(account, Currency::Sp, 100));
  EXPECT_EQ(account.user.salary, 0);
  // Adds up to 2999999970, more than an int32_t can hold, so the limit has to apply at each step
  // and not just at the end.
  for (int i = 0; i < 30; ++i) Give(shared, account, {.kind = Gift::Cash, .count = 99999999});
  EXPECT_EQ(account.user.cash, 1000000000);
  Get("Supply Key x2");
  EXPECT_TRUE(Pay(account, Currency::SupplyKey, 2));
  EXPECT_FALSE(Pay(account, Currency::SupplyKey, 1));
}

TEST(Prizes, GiveSpInsteadOfWhatIsOwnedPermanently) {
  ServerWithPlayer winner;
  const struct {
    const char* prize;
    int32_t sp;
  } cases[] = {{"Moray (7 Days)", 0},   {"Moray", 0},         {"Moray (7 Days)", 700}, {"Moray", 5000},
               {"Mystery Crate x2", 0}, {"Mystery Crate", 0}, {"Parrot (30 Days)", 0}, {"Parrot (30 Days)", 0}};
  for (const auto& [prize, sp] : cases) {
    // Otherwise Last could find the notice of an earlier prize.
    winner.player->received.clear();
    const int32_t before = winner.account.user.salary;
    GivePrize(*winner.player, winner.shared.goods.FindGift(prize).value());
    EXPECT_EQ(winner.account.user.salary - before, sp) << prize;
    EXPECT_EQ(winner.player->Last<IncreaseMoneyNotice>().added, sp) << prize;
  }
}

TEST(Rentals, OfWebItemsExpireInTheLobbyAndWhenChangingServers) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  servers.Ask("ann", EndClientLoadingReq{});
  const auto expectEnd = [&](const auto& request) {
    servers.Change("ann", [](Account& account) {
      account.webItems.items.push_back({doubleUp, 1, 1});
      account.rentals[std::to_string(doubleUp)] = 1;  // expired long ago
    });
    // The first request reports the expired item, and the second must not report it again.
    for (const bool hasEnded : {true, false}) {
      servers.TakeReceived("ann");
      servers.Ask("ann", request);
      std::vector<uint32_t> ended;
      for (const Packet& packet : servers.TakeReceived("ann"))
        if (packet.id == ExpirationOfTermItemCodeNotice::id)
          ended = Unpack<ExpirationOfTermItemCodeNotice>(packet.payload).codes;
      EXPECT_EQ(ended, hasEnded ? std::vector{doubleUp} : std::vector<uint32_t>()) << NameOf(request.id);
    }
  };
  expectEnd(EndClientLoadingReq{});
  expectEnd(GetDbDataReq{});
}
