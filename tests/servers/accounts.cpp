#include "messages/account.h"

#include <gtest/gtest.h>

#include "sign_in.h"

using namespace servers;

namespace {

struct Owned {
  UserDataInDbNotice user;
  size_t items = 0, mainWeapons = 0, others = 0;
};

// Receives the thirteen notices at the end of a sign-in; a client waits for all of them.
Owned DataOf(const std::string& account, RawClient& client) {
  Owned owned;
  client.Send(GetDbDataReq{account, PlatformType::VARNID});
  owned.user = *client.Receive<UserDataInDbNotice>();
  EXPECT_FALSE(client.Receive<CharacterDataInDbNotice>()->characters.empty());
  auto wares = client.Receive<WareDataInDbNotice>();
  for (const XQ_WARE& ware : wares->wares) owned.mainWeapons += ware.iware[0] > 0;
  owned.items = client.Receive<ItemDataInDbNotice>()->items.size();
  for (uint16_t notice :
       {XQ_CLANINFO_NOTICE, XQ_CHECKPCBANGIP_NOTICE, XQ_WEBITEMWAREDATA_ACK, XQ_CLIENTITEM_NOTICE, XQ_VIPSERVERTICKET,
        XQ_FACEBOOKINFO_NOTICE, XQ_EMBLEM_COMPLETELIST_NOTICE, XQ_TITLE_COMPLETELIST_NOTICE, XQ_RECYCLE_COIN_NOTICE})
    owned.others += client.Receive(notice).has_value();
  return owned;
}

}  // namespace

TEST(Accounts, VeteranOwnsMoreThanANewcomerWhoStillNeedsANickname) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  RawClient old = ConnectToGame(servers, "veteran"), fresh = ConnectToGame(servers, "newcomer");
  Owned much = DataOf("veteran", old), little = DataOf("newcomer", fresh);
  EXPECT_EQ(much.user.nick, "Veteran");
  EXPECT_GT(much.items, little.items + 50);
  EXPECT_EQ(little.mainWeapons, 1u);
  EXPECT_EQ(little.others, 9u);
  EXPECT_EQ(little.user.nick, "$0");
  EXPECT_EQ(little.user.tutorialStage, 0);
  EXPECT_EQ(much.user.tutorialStage, 8);

  for (const char* taken : {"Veteran", "veteran"})
    EXPECT_TRUE(fresh.Ask<CheckOverlapNicknameAck>(CheckOverlapNicknameReq{taken}).taken) << taken;
  std::string suggested = fresh.Ask<PlatformRandomNicknameAck>(PlatformRandomNicknameReq{}).nickname;
  EXPECT_TRUE(fresh.Ask<SaveNicknameAck>(SaveNicknameReq{suggested}).saved);
  EXPECT_EQ(DataOf("newcomer", fresh).user.nick, suggested);
}
