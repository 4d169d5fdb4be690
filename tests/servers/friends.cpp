#include "messages/friends.h"

#include <gtest/gtest.h>

#include "messages/account.h"
#include "messages/chat.h"
#include "servers/accounts/accounts.h"
#include "sign_in.h"

using namespace servers;

namespace {

struct Friends : testing::Test {
  RawClient EnterAs(const std::string& name) {
    RawClient client = InLobby(servers, name);
    client.Ask<SaveNicknameAck>(SaveNicknameReq{name});
    return client;
  }
  std::string FriendsOf(RawClient& client) {
    std::string names;
    for (const XQ_FRIEND& one : client.Ask<MessengerExFriendListNotice>(MessengerExMessengerOpen{}).friends)
      names += one.nickname + (one.state ? " is online; " : " is offline; ");
    return names;
  }
  void Befriend(RawClient& one, const std::string& name, RawClient& other) {
    one.Send(MessengerExProposeFriendReq{name});
    const auto asked = other.Receive<MessengerExAcceptFriendReq>();
    ASSERT_TRUE(asked);
    other.Send(MessengerExAcceptFriendAck{true, asked->nickname});
    other.Receive<MessengerExFriendListNotice>();
    one.Receive<MessengerExFriendListNotice>();
  }
  void TearDown() override { EXPECT_EQ(servers.Complaints(), std::vector<std::string>()); }

  Servers servers{Options::ForTests(CONTENT_FOLDER)};
  RawClient ann = EnterAs("ann");
};

}  // namespace

// Players choose whom to invite to their room from this list.
TEST_F(Friends, AreTheFirstOfTheChannelsUsers) {
  RawClient bob = EnterAs("bob");
  FriendsOf(bob);
  const auto first = [&] { return ann.Ask<UserListInChannelAck>(UserListInChannelReq{1, true}).users[0].nickname; };
  EXPECT_NE(first(), "bob");
  Befriend(ann, "bob", bob);
  EXPECT_EQ(first(), "bob");
}

TEST_F(Friends, AreMutualAndNotifiedOfChanges) {
  EXPECT_EQ(FriendsOf(ann), "");
  {
    RawClient bob = EnterAs("bob");
    FriendsOf(bob);
    Befriend(ann, "bob", bob);
    EXPECT_EQ(FriendsOf(bob), "ann is online; ");
    EXPECT_FALSE(bob.Ask<SaveNicknameAck>(SaveNicknameReq{"rob"}).saved) << "changing the name costs an item";
    constexpr uint16_t nameChange = 1029;
    servers.Change("bob", [](Account& account) { account.webItems.items = {{nameChange, permanentDays, 1}}; });
    bob.Send(SetItemAttributeReq{nameChange, "rob"});
    EXPECT_EQ(ann.Receive<MessengerExCodeNameChangeNotice>()->now, "rob");
  }
  Settle(servers);
  servers.Advance(6);
  EXPECT_EQ(ann.Receive<MessengerExLogoutNotice>()->nickname, "rob");
  EXPECT_EQ(FriendsOf(ann), "rob is offline; ");
  ann.Send(MessengerExWhisperReq{"rob", "see you tomorrow"});
  Settle(servers);

  RawClient bob = InLobby(servers, "bob");
  bob.Send(MessengerExMessengerOpen{});
  EXPECT_EQ(ann.Receive<MessengerExLoginNotice>()->nickname, "rob");
  EXPECT_EQ(bob.Receive<MessengerExWhisperAck>()->text, "see you tomorrow");
  bob.Send(MessengerExRemoveFriendReq{"ann"});
  EXPECT_EQ(ann.Receive<MessengerExRemoveFriendNotice>()->nickname, "rob");
  EXPECT_EQ(FriendsOf(ann) + FriendsOf(bob), "");
}

TEST_F(Friends, LearnTheResultOfARequest) {
  using enum MessengerRequestUserFriendAck::Result;
  RawClient bob = EnterAs("bob");
  FriendsOf(bob);
  const auto ask = [](RawClient& who, const char* whom) {
    return who.Ask<MessengerRequestUserFriendAck>(MessengerExProposeFriendReq{whom}).result;
  };
  EXPECT_EQ(ask(ann, "nobody"), Impossible);
  EXPECT_EQ(ask(ann, "ann"), Impossible);
  EXPECT_EQ(ask(ann, "bob"), Sent);
  EXPECT_EQ(ask(ann, "bob"), Already);
  const auto requests = bob.Ask<MessengerGetRequestUserFriendListAck>(MessengerGetRequestUserFriendListReq{}).requests;
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_EQ(requests[0].nickname, "ann");
  bob.Send(MessengerExAcceptFriendAck{false, "ann"});
  EXPECT_EQ(FriendsOf(ann), "");
  ann.Send(MessengerExRemoveFriendReq{"bob"});
  EXPECT_FALSE(bob.Receive<MessengerExRemoveFriendNotice>(100)) << "they were never friends";
  EXPECT_EQ(ask(ann, "bob"), Sent) << "again";
  EXPECT_EQ(ask(bob, "ann"), Sent) << "requests from both sides make them friends";
  EXPECT_EQ(FriendsOf(bob), "ann is online; ");
}

TEST_F(Friends, AreNotifiedWhenAnAccountIsDeleted) {
  RawClient bob = EnterAs("bob");
  FriendsOf(ann);
  FriendsOf(bob);
  Befriend(ann, "bob", bob);
  bob.Ask<PlatformWithdrawAck>(PlatformWithdrawReq{});
  const auto notice = ann.Receive<MessengerExRemoveFriendNotice>();
  ASSERT_TRUE(notice);
  EXPECT_EQ(notice->nickname, "bob");
}

TEST_F(Friends, RequestsOfDeletedAccountsDisappear) {
  RawClient bob = EnterAs("bob");
  bob.Ask<MessengerRequestUserFriendAck>(MessengerExProposeFriendReq{"ann"});
  const auto requests = [this] {
    return ann.Ask<MessengerGetRequestUserFriendListAck>(MessengerGetRequestUserFriendListReq{}).requests.size();
  };
  EXPECT_EQ(requests(), 1u);
  bob.Ask<PlatformWithdrawAck>(PlatformWithdrawReq{});
  EXPECT_EQ(requests(), 0u) << "it couldn't even be declined";
  bob.Ask<SaveNicknameAck>(SaveNicknameReq{"rob"});
  EXPECT_EQ(requests(), 0u) << "the new account has asked nobody";
}
