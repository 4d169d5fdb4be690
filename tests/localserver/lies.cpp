#include <gtest/gtest.h>

#include "game/messages/battle_pass.h"
#include "game/messages/bills.h"
#include "game/messages/capsules.h"
#include "game/messages/events.h"
#include "game/messages/inventory.h"
#include "game/messages/lobby.h"
#include "game/messages/mail.h"
#include "game/messages/match_start.h"
#include "game/messages/offers.h"
#include "game/messages/shop.h"
#include "game/messages/sign_in.h"
#include "game/messages/supply_box.h"
#include "listener.h"
#include "localserver/kept_text.h"
#include "sign_in.h"

using namespace localserver;

namespace {

// Somebody new, who belongs to the veteran's clan and would like to have what is his.
struct Liar : testing::Test, OnServer {
  Liar() {
    account.user.nick = "Liar";
    account.clan = {"Dockers", "Dockers", GradeInClan::GRADE_REGULAR};
    Account& cid = world.accounts.ByName("cid");
    cid.user.nick = "cid";
    cid.clanLife.requests = {{"Dockers", 20261224}};
    for (int letter = 0; letter < 3; ++letter) PostPrize(world, veteran, Letter::GameTeam, {0, "500 SP"});
    Ask<PlatformCheckIngameMissionRecordInfoNotice>(PlatformCheckIngameMissionRecordInfoReq{});  // a day has begun
    Ask<AttendanceInfoAck>(AttendanceInfoReq{});
    Ask<SupplyBoxItemAck>(SupplyBoxItemReq{});
  }
  std::string Everything() {
    std::string all;
    const auto write = [&](const std::string& name, auto& part) { all += "\n" + name + " " + ToText(part); };
    for (const Account& one : world.accounts.All()) {
      all += "\n-- " + one.name;
      world.accounts.Touch(one).Parts(write);
    }
    world.Parts(write);
    return all;
  }

  Account& veteran = world.accounts.ByName("veteran");
};

}  // namespace

TEST_F(Liar, GetsNothingAndCostsNobodyAnything) {
  const int32_t his = veteran.items.items.at(0).iasn + 5;  // no serial of the liar's
  const int32_t realMoney = std::find_if(world.goods.offers.begin(), world.goods.offers.end(), [](auto& one) {
                              return one.second.currency == Currency::RealMoney;
                            })->first;
  const std::pair<const char*, Packet> lies[] = {
      {"somebody else's letter", Pack(PlatformMailReciveReq{0, 1, veteran.mail.last})},
      {"no letter", Pack(PlatformMailReciveReq{0, INT32_MAX, INT32_MIN})},
      {"goods for real money", Pack(BuyDirectUseCashItemReq{realMoney})},
      {"SP for real money", Pack(PlatformBuyDirectMoneyReq{realMoney})},
      {"weapons as coins", Pack(BuyCoinReq{5, 301500})},
      {"coins without cash", Pack(BuyCoinReq{6, 243000})},
      {"yesterday's discount", Pack(PlatformDiscountItemBuyReq{realMoney})},
      {"nothing at all", Pack(BuyArmsReq{-1})},
      {"a capsule without a coin", Pack(UseCapsuleCoinReq{true, 1})},
      {"a capsule of no machine", Pack(ShakeCapsuleReq{false, 65535})},
      {"the supply box without keys", Pack(SupplyBoxUseReq{})},
      {"another supply box", Pack(SupplyBoxRefreshReq{})},
      {"a rank that he hasn't", Pack(PlatformBattlePassRewardReq{40, 0})},
      {"a reward before the first", Pack(PlatformBattlePassRewardReq{0, -1})},
      {"a pass that costs money", Pack(PlatformBattlePassBuyReq{2})},
      {"a mission that isn't done", Pack(PlatformIngameMissionRewardReq{1})},
      {"a mission that isn't there", Pack(PlatformIngameMissionRewardReq{-1})},
      {"all missions", Pack(DailyMissionRewardReq{world.clock.Today()})},
      {"tomorrow's attendance", Pack(AttendanceCheckReq{2, 202612})},
      {"things of the season without coins", Pack(PlatformEventBuyItemReq{320082})},
      {"a receipt of his own making", Pack(PlatformGoogleBillCheckReq{.data = R"({"orderId":"1"})"})},
      {"a match that he hasn't played", Pack(SaveGamePointInDbReq{.kills = 99, .sp = 9999, .checkConstant = 9999})},
      {"the price of somebody else's weapon", Pack(SellItemReq{his})},
      {"its parts", Pack(RecycleWeaponReq{his})},
      {"what he hasn't got", Pack(SetItemAttributeReq{4202, ""})},
      {"the end of the clan", Pack(ClanCloseReq{})},
      {"the clan's notice", Pack(ClanTopicEditReq{"mine"})},
      {"who may join", Pack(ClanUpdateBaseInfoReq{4, ClanJoinKind::Open})},
      {"the master's place", Pack(ClanChangeMemberGradeReq{.page = 1, .grade = 5, .nickname = "Liar"})},
      {"the master's end",
       Pack(ClanChangeMemberGradeReq{.page = 1, .grade = uint16_t(GradeInClan::GRADE_MAX), .nickname = "Veteran"})},
      {"a friend in the clan", Pack(ClanJoinAcceptReq{.nickname = "cid"})},
      {"an invitation for him", Pack(PlatformClanInviteReq{"cid"})},
  };
  for (const auto& [wish, packet] : lies) {
    const std::string before = Everything();
    server.AskPacket(*player, packet);
    EXPECT_EQ(Everything(), before) << wish;
  }
}

TEST_F(Liar, KeepsNoDaysOfWhatHeHasTakenApart) {
  const Gift month{.kind = Gift::Item, .code = "A0150", .days = 30},
      week{.kind = Gift::Item, .code = "A0150", .days = 7};
  const int32_t serial = Give(*player, month).serial;
  EXPECT_EQ(Ask<RecycleWeaponAck>(RecycleWeaponReq{serial}).result, 0);
  EXPECT_EQ(Give(*player, week).timeleft, 7u);
}

// He signs in again while his first client claims the same.
TEST(TwoClients, GetWhatOneWouldGet) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  for (int i = 0; i < 5; ++i) {
    RawClient first = InLobby(servers, "ann"), second = ConnectToGame(servers, "ann");
    for (RawClient* client : {&first, &second})
      for (int again = 0; again < 3; ++again) {
        client->Send(AttendanceCheckReq{1, 202612});
        client->Send(PlatformTutorialRewardReq{});
        client->Send(PlatformCouponUseReq{"SALTYARD"});
      }
    Settle(servers);
  }
  servers.Change("ann", [](const Account& account) { EXPECT_EQ(account.mail.letters.size(), 5u); });
}
