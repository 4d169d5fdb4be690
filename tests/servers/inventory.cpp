/*
 * Tests what players may do with their weapons, clothes and characters, by sending messages as two
 * signed-in clients. Data asks the server for one part of an account, both to find serials to use
 * and to see afterwards what was really kept. Saving has no reply that these tests read, so a
 * refusal shows in unchanged data and in the servers' list of complaints. The last test needs no
 * client and runs a mail package on the shared clock.
 */
#include "messages/inventory.h"

#include <gtest/gtest.h>

#include "messages/account.h"
#include "messages/match_rounds.h"
#include "messages/possessions.h"
#include "messages/rooms.h"
#include "servers/shop/packages.h"
#include "sign_in.h"

using namespace servers;

namespace {
// The clients are initialized from servers, which must therefore be declared first.
struct Owner : testing::Test {
  Servers servers{Options::ForTests(CONTENT_FOLDER)};
  RawClient ann = InLobby(servers, "ann"), vet = InLobby(servers, "veteran");

  // The server's answer to this request has several parts, and the type given as Notice selects
  // the one to return.
  template <class Notice>
  Notice Data(RawClient& client, const std::string& account) {
    return client.Ask<Notice>(GetDbDataReq{PlatformIdOf(servers, account), PlatformType::VARNID});
  }
  // Gives the first item with this code, or 0 if there is none. In a weapon set 0 stands for an
  // empty slot, so a wrong code would save an empty slot without any error.
  static int32_t SerialOf(const ItemDataInDbNotice& owned, const std::string& code) {
    for (const XQ_ITEM& item : owned.items)
      if (item.itemcode == code) return item.iasn;
    return 0;
  }
};
}  // namespace

TEST_F(Owner, CanOnlyEquipOwnItems) {
  const auto items = Data<ItemDataInDbNotice>(vet, "veteran");
  const int32_t anvil = SerialOf(items, "A0200"), gull = SerialOf(items, "A0220"), cap = SerialOf(items, "B2001");
  // A number far from ann's first serial, used below as an item and as a character that the
  // veteran doesn't own.
  const int32_t hers = Data<ItemDataInDbNotice>(ann, "ann").items[0].iasn + 77777;
  std::vector<XQ_WARE> good = Data<WareDataInDbNotice>(vet, "veteran").wares;
  good[1].iware[XQ_WARE::Main] = anvil;
  vet.Send(SaveWareDataInDbReq{good});
  // Changes one slot of the first set in a copy of the good sets, so any change that got through
  // would show up in the comparison below.
  const auto broken = [&](XQ_WARE::Slot slot, int32_t serial) {
    auto wares = good;
    wares[0].iware[slot] = serial;
    return SaveWareDataInDbReq{wares};
  };
  vet.Send(broken(XQ_WARE::Main, hers));
  // The gull and the cap are the veteran's own, so they must be refused for another reason than
  // the first item: they don't belong in the main slot.
  vet.Send(broken(XQ_WARE::Main, gull));
  vet.Send(broken(XQ_WARE::Main, cap));
  vet.Send(ChangeWareTypeReq{9});
  const auto characters = Data<CharacterDataInDbNotice>(vet, "veteran").characters;
  // The only valid one of these four: the cap must still be worn at the end.
  vet.Send(SaveCharacterDataInDbReq{{{characters[1].ig_usn, {cap}}}});
  vet.Send(SaveCharacterDataInDbReq{{{characters[1].ig_usn, {anvil}}}});
  vet.Send(SaveCharacterDataInDbReq{{{hers, {cap}}}});
  vet.Send(SaveBasicCharacterInDbReq{hers});

  const auto kept = Data<WareDataInDbNotice>(vet, "veteran").wares;
  for (size_t set = 0; set < good.size(); ++set) EXPECT_EQ(kept[set].iware, good[set].iware) << set;
  EXPECT_EQ(Data<CharacterDataInDbNotice>(vet, "veteran").characters[1].equip_status[0], cap);
  // Three broken sets, the set number 9, the weapon worn as clothing and two requests for a
  // character of somebody else.
  EXPECT_EQ(servers.Complaints().size(), 7u);
}

TEST_F(Owner, ShowsANewCharacterToTheRoom) {
  vet.Ask<CreateRoomAck>(CreateRoomReq{.name = "duel", .maxUsers = 4});
  ann.Ask<EnterRoomAck>(EnterRoomReq{"", 1});
  const XQ_CHARACTER other = Data<CharacterDataInDbNotice>(vet, "veteran").characters[3];
  vet.Send(SaveBasicCharacterInDbReq{other.ig_usn});
  // The veteran created the room and is its first member. Ann must be told of the new army without
  // asking.
  EXPECT_EQ(ann.Receive<UserListInRoomAck>()->members[0].force_define_id, other.army);
}

TEST_F(Owner, CannotSellTheLastMainWeapon) {
  const auto items = Data<ItemDataInDbNotice>(ann, "ann");
  const int32_t rifle = SerialOf(items, "A0111"), sniper = SerialOf(items, "A0211");
  const auto sell = [&](int32_t serial) { return ann.Ask<SellItemAck>(SellItemReq{serial}).result; };
  EXPECT_EQ(sell(rifle), SellItemAck::Refused) << "it is in a set";
  EXPECT_EQ(ann.Ask<RecycleWeaponAck>(RecycleWeaponReq{rifle}).result, -1);
  auto wares = Data<WareDataInDbNotice>(ann, "ann").wares;
  // A weapon in any set can't be sold, so the main slot of all sets is emptied first.
  for (XQ_WARE& ware : wares) ware.iware[XQ_WARE::Main] = 0;
  ann.Send(SaveWareDataInDbReq{wares});
  EXPECT_EQ(sell(rifle), SellItemAck::Sold);
  EXPECT_EQ(sell(rifle), SellItemAck::Refused) << "it is gone";
  EXPECT_EQ(sell(sniper), SellItemAck::Refused) << "the last main weapon";
  EXPECT_EQ(ann.Ask<RepairItemAck>(RepairItemReq{rifle}).result, RepairItemAck::Failed);
  EXPECT_EQ(ann.Ask<RepairItemAck>(RepairItemReq{sniper}).result, RepairItemAck::IsWhole);
  EXPECT_EQ(servers.Complaints().size(), 2u);
}

TEST_F(Owner, CanSellWeaponsOfAnExpiredSet) {
  int32_t anvil = 0;
  servers.Change("ann", [&](Account& account) {
    // As if two sets had been rented: the third one holds the anvil and is in use.
    account.wares.wares.resize(4);
    account.wares.wares[2].iware[XQ_WARE::Main] = anvil = account.AddItem("A0200").iasn;
    account.wareInUse = 2;
    account.webItems.items = {{WebItem::ExtraWeaponSets, 1, 1}};
    account.rentals[std::to_string(WebItem::ExtraWeaponSets)] = 1;  // expired long ago
  });
  // Asking for the data drops the expired sets. Only then is the anvil in no set and free to be
  // sold, and the set in use falls back to the first, as number 2 no longer exists.
  EXPECT_EQ(Data<WareDataInDbNotice>(ann, "ann").wares.size(), 2u);
  EXPECT_EQ(ann.Ask<SellItemAck>(SellItemReq{anvil}).result, SellItemAck::Sold);
  servers.Change("ann", [](Account& account) { EXPECT_EQ(account.wareInUse, 0); });
}

TEST_F(Owner, KeepsTheLastMainWeaponUsable) {
  const auto items = Data<ItemDataInDbNotice>(ann, "ann");
  const int32_t rifle = SerialOf(items, "A0111"), sniper = SerialOf(items, "A0211");
  // Far more wear than both weapons can take. While both work, neither is the last one; once the
  // rifle is at 0, the sniper has to stop at 1.
  for (int match = 0; match < 12; ++match) ann.Send(SaveEquipDurationInDbReq{{{rifle, 1000}, {sniper, 1000}}});
  std::map<int32_t, int32_t> left;
  for (const XQ_ITEM& item : Data<ItemDataInDbNotice>(ann, "ann").items) left[item.iasn] = item.duration;
  EXPECT_EQ(left[rifle], 0);
  EXPECT_EQ(left[sniper], 1) << "the last main weapon";
}

TEST(Packages, SendMailEachDayForThirtyDays) {
  Shared shared(Options::ForTests(CONTENT_FOLDER));
  Account& ann = shared.accounts.ByName("ann");
  BeginPackage(shared, ann, 4302);
  const struct {
    int days;
    size_t letters;
    bool runs;
  } later[] = {{0, 1, true}, {1, 2, true}, {3, 5, true}, {100, 30, false}};
  for (auto [days, letters, runs] : later) {
    shared.clock.Skip(days * secondsPerDay);
    PostPackages(shared, ann);
    EXPECT_EQ(ann.mail.letters.size(), letters) << days;
    EXPECT_EQ(RunsPackage(ann, 4302), runs) << days;
  }
  EXPECT_EQ(ann.mail.letters[0].gifts.size(), 4u);
}
