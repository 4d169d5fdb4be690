#include "messages/friends.h"

#include <gtest/gtest.h>

#include "engine/app/console.h"
#include "engine/app/settings.h"
#include "engine/input/typing.h"
#include "game/common/data/language.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/platform/phone_window.h"
#include "game/common/platform/texts.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/channels/texts.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/friends/lobby_friends_ui.h"
#include "game/lobby/friends/texts.h"
#include "messages/channels.h"
#include "messages/chat.h"
#include "messages/clans.h"
#include "messages/rooms.h"
#include "messages/sign_in.h"
#include "online_game.h"
#include "servers/accounts/accounts.h"

struct Lobby_EnterRoomUI;
struct Popup_Friend_Invite;

namespace {

struct Friends : testing::Test {
  void SetUp() override {
    game.EnterLobby("recruit");
    game.Do("wait 5");  // until others see that the player is online
  }
  void Open() { game.Do("press menu\nwait 20\npress friends\nexpect LobbyFriendsUI 5\nwait 20"); }
  std::string Rows() {  // as they are shown
    game.Do("wait 3");
    std::string rows;
    UIManager::GetUI<LobbyFriendsUI>(true)->object().Each<FriendsInfoOBJ>(
        [&](FriendsInfoOBJ& row) {
          if (row.object().IsShown()) rows += row.nickText->text + ": " + row.where->text + "; ";
        },
        false);
    return rows;
  }
  OnlineGame game;
};

}  // namespace

TEST_F(Friends, AreFoundByNameInvitedAndJoined) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  Open();
  EXPECT_EQ(Rows(), "");
  game.Do("type searchInputField ann\npress search\nexpect friend_invite_button 5\npress friend_invite_button\nwait 5");
  EXPECT_EQ(game.Message(), GetText(Texts::requestSent));
  game.CloseMessage();
  game.servers.Ask("ann", MessengerExAcceptFriendAck{true, "Recruit"});
  game.Do("wait 5");
  EXPECT_NE(Console::Run("press friend_invite_button"), "ok") << "already a friend";
  game.Do("key back\nwait 20");
  EXPECT_EQ(Rows(), "ann: Room 1; ");
  game.Do("press join\nexpect Lobby_EnterRoomUI/readyButton 10");
  EXPECT_EQ(game.servers.WhereIs("recruit").room, 1);
  game.Do("wait 30");
  Open();
  game.Do("press join\nexpect Lobby_EnterRoomUI/readyButton 10");
  EXPECT_FALSE(UIManager::IsOpen<LobbyFriendsUI>()) << "the player is already in that room";

  game.servers.Ask("ann", LeaveRoomReq{});
  game.servers.Ask("ann", CreateRoomReq{.name = "another duel", .maxUsers = 4});
  game.Do("wait 30");
  Open();
  game.Do("press join\nexpect Lobby_EnterRoomUI/readyButton 10");
  EXPECT_EQ(game.servers.WhereIs("recruit").room, 2);
}

TEST(FriendRequest, IsConfirmedAfterTwoQuickTaps) {
  OnlineGame game({.delay = .3});
  game.EnterLobby("veteran");  // leads a clan, so there is another button to invite players to it
  game.servers.Ask("ann", RoomListReq{});
  game.Do("press menu\nwait 20\npress friends\nexpect LobbyFriendsUI 5\nwait 20");
  game.Do("type searchInputField ann\npress search\nexpect friend_invite_button 5\nwait 10");
  game.Do("press friend_invite_button\nwait 2\ntouch 1 down 804 470\ntouch 1 up\nwait 60");
  EXPECT_EQ(game.Message(), GetText(Texts::requestSent));
}

TEST_F(Friends, RequestFriendshipAndShowTheirOnlineState) {
  game.servers.Ask("ann", MessengerExProposeFriendReq{"Recruit"});
  const auto& alarm = UIManager::GetOpen<LobbyTopUI>()->topFriendAlarmObj;
  game.Do("expect Popup_Friend_Invite/accept 5\nwait 2");
  EXPECT_TRUE(alarm->IsActive());
  game.Do("press Popup_Friend_Invite/accept\nwait 30");
  EXPECT_FALSE(alarm->IsActive()) << "there are no other requests";
  Open();
  EXPECT_EQ(Rows(), "ann: Online; ");
  game.servers.Tell("recruit", MessengerExLogoutNotice{"ann"});
  EXPECT_EQ(Rows(), "ann: Offline; ");
  game.servers.Tell("recruit", MessengerExLoginNotice{"ann"});
  EXPECT_TRUE(game.ShowsText("ann is online."));
  game.servers.Tell("recruit", MessengerExCodeNameChangeNotice{.before = "ann", .now = "hannah"});
  EXPECT_EQ(Rows(), "hannah: Online; ");
  game.Do("press remove\nwait 20\npress Popup_Friend_Delete/yes");
  game.servers.Tell("recruit", MessengerExRemoveFriendNotice{"hannah"});
  EXPECT_EQ(Rows(), "");
  game.servers.Tell("recruit", MessengerExAcceptFriendReq{"bob"});
  game.Do("wait 20");
  EXPECT_FALSE(UIManager::IsOpen<Popup_Friend_Invite>()) << "the player is busy";
}

TEST_F(Friends, AreShownInTheirCurrentRoomRightAfterTheStart) {
  game.servers.Ask("ann", MessengerExProposeFriendReq{"Recruit"});
  game.Do("expect Popup_Friend_Invite/accept 5\npress Popup_Friend_Invite/accept\nwait 30");
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  Open();
  EXPECT_EQ(Rows(), "ann: Room 1; ");
}

TEST_F(Friends, HaveNoOpenRequestOnceAccepted) {
  game.servers.Ask("ann", MessengerExProposeFriendReq{"Recruit"});
  game.Do("expect Popup_Friend_Invite/accept 5\nwait 2\nkey back\nwait 20");
  Open();
  game.Do("type searchInputField ann\npress search\nexpect friend_invite_button 5\npress friend_invite_button\nwait 5");
  game.CloseMessage();
  game.Do("key back\nwait 20");
  EXPECT_EQ(Rows(), "ann: Online; ");
  EXPECT_FALSE(UIManager::GetOpen<LobbyFriendsUI>()->alarmObj->IsActive());
  game.Do("press tab3\nwait 5");
  EXPECT_EQ(Rows(), "");
}

TEST_F(Friends, AreJoinedUnderTheirNewName) {
  static constexpr uint16_t nameChange = 1029;
  const std::string join = "press FriendsInfoOBJ/join\nexpect Lobby_EnterRoomUI/readyButton 10\nwait 30";
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.servers.Ask("ann", MessengerExProposeFriendReq{"Recruit"});
  game.Do("expect Popup_Friend_Invite/accept 5\npress Popup_Friend_Invite/accept\nwait 30");
  Open();
  game.Do(join + "\npress exitBtn\nexpect Lobby_WaitingRoomUI/create 5\nwait 30");
  game.servers.Change("ann", [](auto& account) { account.webItems.items = {{nameChange, permanentDays, 1}}; });
  game.servers.Ask("ann", SetItemAttributeReq{nameChange, "hannah"});
  game.Do("wait 5");
  EXPECT_TRUE(game.ShowsText("hannah")) << "in the list of rooms";
  Open();
  EXPECT_EQ(Rows(), "hannah: Room 1; ");
  game.Do(join);
}

TEST_F(Friends, AreMarkedUntilTheirRequestsWereSeen) {
  const auto& mark = UIManager::GetOpen<LobbyTopUI>()->topFriendAlarmObj;
  for (const char* name : {"ann", "bob"}) {
    game.servers.Ask(name, MessengerExProposeFriendReq{"Recruit"});
    game.Do("expect Popup_Friend_Invite/accept 5\nwait 2\nkey back\nwait 20");
    EXPECT_TRUE(mark->IsActive()) << name;
    Open();
    game.Do("press tab3\nwait 5\nkey back\nwait 30");
    EXPECT_FALSE(mark->IsActive()) << name;
  }
}

// The list that is requested when bob asks still contains ann.
TEST_F(Friends, StayRejectedWhileAnotherRequestArrives) {
  game.servers.Ask("ann", MessengerExProposeFriendReq{"Recruit"});
  game.Do("expect Popup_Friend_Invite/accept 5\nkey back\nwait 20");
  Open();
  game.Do("press tab3\nwait 5");
  game.servers.Break("game:slow");
  game.servers.Ask("bob", MessengerExProposeFriendReq{"Recruit"});
  game.Do("wait 240\npress FriendsInfoOBJ[\"ann\"]/reject\nwait 500");
  EXPECT_EQ(Rows(), "bob: Offline; ");
}

TEST_F(Friends, AreJoinedFromAnotherServer) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.servers.Ask("ann", MessengerExProposeFriendReq{"Recruit"});
  game.Do("expect Popup_Friend_Invite/accept 5\npress Popup_Friend_Invite/accept\nwait 30");
  game.Do("press ServerText\nexpect ServerSelectUI 5\npress ServerOBJ[1]\npress enter\nexpect rooms 20");
  game.servers.Ask("ann", MessengerExWhisperReq{"Recruit", "over here"});
  EXPECT_TRUE(game.ShowsText("over here"));
  Open();
  EXPECT_EQ(Rows(), "ann: Server 1; ");
  game.Do("press join");
  game.servers.Tell("recruit", ClanPopupNotice{ClanPopupNotice::Joined, "Foxes"});
  EXPECT_TRUE(game.Until([] {
    UIManager::GetUI<LobbyFriendsUI>(true)->FriendList_Req();  // as soon as possible
    return UIManager::IsOpen<Lobby_EnterRoomUI>();
  }));
  EXPECT_EQ(game.servers.WhereIs("recruit").gameServer, 0);
  EXPECT_TRUE(game.Message().starts_with("Foxes")) << "which was no reason to stop";
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
}

TEST_F(Friends, ReceiveWhispersFromAPlayerInTheServerList) {
  game.servers.Ask("ann", MessengerExProposeFriendReq{"Recruit"});
  game.Do("expect Popup_Friend_Invite/accept 5\npress Popup_Friend_Invite/accept\nwait 30");
  game.Do("press ServerText\nexpect ServerSelectUI 5\nwait 20");
  Open();
  game.Do("press whisper\nwait 60\nexpect talk_whisper 1");
}

TEST_F(Friends, AreJoinedFromTheServerAndChannelLists) {
  game.servers.Ask("ann", MessengerExProposeFriendReq{"Recruit"});
  game.Do("expect Popup_Friend_Invite/accept 5\npress Popup_Friend_Invite/accept\nwait 30");
  uint8_t channel = 2;
  for (const std::string below : {"Server", "Channel"}) {
    SCOPED_TRACE(below);
    game.servers.Ask("ann", EnterChannelReq{channel++});
    game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
    game.Do("press " + below + "Text\nexpect " + below + "SelectUI 5\nwait 20");
    Open();
    game.Do("press join\nexpect Lobby_EnterRoomUI/readyButton 10\nwait 60");
    EXPECT_EQ(game.servers.WhereIs("recruit").room, 1);
    game.Do("press exitBtn\nexpect Lobby_WaitingRoomUI/create 5\nwait 20\npress exitBtn\nexpect rooms 5\nwait 20");
  }
}

TEST_F(Friends, JoiningOneWhoHasLeftRefreshesTheRoomList) {
  game.servers.Ask("ann", MessengerExProposeFriendReq{"Recruit"});
  game.Do("expect Popup_Friend_Invite/accept 5\npress Popup_Friend_Invite/accept\nwait 30");
  game.servers.Ask("ann", EnterChannelReq{2});
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.servers.Ask("bob", EnterChannelReq{UserInfo::User().my_channel});
  game.servers.Ask("bob", CreateRoomReq{.name = "old channel", .maxUsers = 4});
  game.Do("press rooms\nexpect WaitingRoomOBJ[\"old channel\"] 5\nwait 30");
  Open();
  game.servers.Break("leavechannel:slow");
  game.Do("press LobbyFriendsUI/join\nwait 20");
  game.servers.Ask("ann", LeaveRoomReq{});
  EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }));
  game.CloseMessage();
  game.servers.Ask("ann", CreateRoomReq{.name = "new channel", .maxUsers = 4});
  game.Do("press exitBtn\nexpect WaitingRoomOBJ[\"new channel\"] 5");
  EXPECT_NE(Console::Run("expect WaitingRoomOBJ[\"old channel\"] 0"), "ok");
}

// The player would leave their own room in vain, and a server for clans would even lead to the title.
TEST_F(Friends, AreNotJoinedWhereOnlyOthersMayEnter) {
  const struct {
    uint8_t server, channel;
    int rank, text;
  } cases[] = {{0, 13, 0, Texts::onlyClanMembers}, {2, 1, 0, Texts::onlyClanMembers}, {0, 12, 1, Texts::onlyBeginners}};
  game.Do("press rooms\nexpect practice 5\npress practice\nexpect Lobby_EnterRoomUI/startButton 5\nwait 30");
  game.servers.Break("messenger_ex_messenger_open:silent");
  Open();
  for (auto& [server, channel, rank, text] : cases) {
    SCOPED_TRACE(fmt::format("server {}, channel {}", server, channel));
    UserInfo::MutableUser().rank = rank;
    const MessengerExFriendListNotice friends{
        {{.nickname = "ann", .state = 1, .server = server, .channel = channel, .room = 9}}};
    game.servers.Tell("recruit", friends);
    if (server == 2) EXPECT_EQ(Rows(), "ann: Clan Server; ") << "as in the list of servers";
    game.Do("wait 5\npress LobbyFriendsUI/join\nwait 5");
    game.servers.Tell("recruit", friends);
    EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }));
    EXPECT_EQ(game.Message(), GetText(text));
    game.CloseMessage();
    EXPECT_NE(game.servers.WhereIs("recruit").room, 0);
  }
}

TEST_F(Friends, AreNotJoinedWhilePractising) {
  game.servers.Ask("ann", MessengerExProposeFriendReq{"Recruit"});
  game.Do("expect Popup_Friend_Invite/accept 5\npress Popup_Friend_Invite/accept\nwait 30");
  game.Do("press rooms\nexpect practice 5\npress practice\nexpect Lobby_EnterRoomUI/startButton 5\nwait 30");
  for (uint8_t channel : {UserInfo::User().my_channel, uint8_t(2)}) {
    game.servers.Ask("ann", EnterChannelReq{channel});
    game.servers.Ask("ann", CreateRoomReq{.mode = EGameModeType::MODETYPE_TRAINING, .maxUsers = 1});
    Open();
    game.Do("press LobbyFriendsUI/join");
    EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }));
    EXPECT_EQ(game.Message(), UIUtil::GetLanguageText(Texts::nowhereToJoin, {"ann"}));
    game.CloseMessage();
    EXPECT_NE(game.servers.WhereIs("recruit").room, 0) << "the player's own room";
    game.Do("key back\nwait 30");
  }
}

TEST_F(Friends, AreNotJoinedInAFullRoom) {
  game.servers.Ask("ann", MessengerExProposeFriendReq{"Recruit"});
  game.Do("expect Popup_Friend_Invite/accept 5\npress Popup_Friend_Invite/accept\nwait 30");
  game.servers.Ask("ann", EnterChannelReq{UserInfo::User().my_channel});
  game.servers.Ask("ann", CreateRoomReq{.name = "full", .maxUsers = 1});
  game.Do("press create\npress Popup_CreateRoomUI/create\nexpect Lobby_EnterRoomUI/startButton 5\nwait 30");
  Open();
  game.Do("press LobbyFriendsUI/join");
  EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }));
  EXPECT_EQ(game.servers.WhereIs("recruit").room, 2) << "the player's own room";
  game.CloseMessage();

  game.servers.Ask("bob", EnterChannelReq{UserInfo::User().my_channel});
  game.servers.Ask("bob", EnterRoomReq{"", 2});
  game.servers.Ask("ann", EnterChannelReq{2});
  game.servers.Ask("ann", CreateRoomReq{.name = "full", .maxUsers = 1});
  game.Do("wait 30\npress LobbyFriendsUI/join");
  EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }));
  EXPECT_TRUE(game.Until([&] { return game.servers.WhereIs("recruit").room == 2; })) << "back in it";
  game.CloseMessage();
  game.Do("expect Lobby_EnterRoomUI/readyButton 5");

  game.servers.Break("enterchannel:full");
  NetContent::onReceived = [&](const Packet& packet) {
    if (packet.id == EnterChannelAck::id) game.EndFault("enterchannel");  // the player's own channel has room
  };
  game.Do("press menu\nwait 20\npress friends\nexpect LobbyFriendsUI/join 5\npress LobbyFriendsUI/join");
  EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }));
  EXPECT_EQ(game.Message(), GetText(Texts::noFreeSlot)) << "in the friend's channel";
  EXPECT_TRUE(game.Until([&] { return game.servers.WhereIs("recruit").room == 2; })) << "back in it";
}

TEST_F(Friends, FromTheSocialNetworkAreFound) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  Settings::Set("social_friends", "ann=Ann Other; eve=Eve");
  Open();
  game.Do("press tab2\nwait 5\npress Bfacebook\npress AccountWindow/refuse\nwait 5");
  EXPECT_EQ(game.Message(), GetText(Texts::socialSignInFailed));
  game.CloseMessage();
  game.Do(
      "press Bfacebook\ntype AccountWindow/account social@localhost\npress AccountWindow/yes\nwait 5\npress FriendsInfoOBJ[\"Ann Other\"]/profile\nexpect Popup_UserProfileUI 5");
  EXPECT_TRUE(game.ShowsText("Profile of ann"));
  game.Do("key back\nwait 20\npress FriendsInfoOBJ[\"Eve\"]/profile\nwait 20");
  EXPECT_EQ(game.Message(), GetText(Texts::socialFriendDoesNotPlay));
  game.CloseMessage();
  Settings::Set("social_friends", "");
  game.Do("press tab1\npress tab2");
  EXPECT_TRUE(game.ShowsText(GetText(Texts::noSocialFriends)));
}

TEST_F(Friends, AreInvitedByAShortLink) {
  Open();
  game.Do("press share_first\nwait 5\npress ShareWindow/copy\nwait 5");
  const std::string copied = Clipboard::Text();
  EXPECT_EQ(copied.rfind(GetText(Texts::invitation) + "\nhttps://saltyard.example/i/", 0), 0u) << copied;
}

TEST_F(Friends, CanStillBeInvitedAfterARequestForALinkFailed) {
  const std::string domain = Settings::Text("short_links");
  Settings::Set("short_links", "");
  Open();
  Settings::Set("short_links", domain);
  game.Do("press share_first\nwait 5");
  EXPECT_FALSE(PhoneWindow::IsOpen());
  EXPECT_EQ(game.Message(), GetText(Texts::tryAgain));
  game.CloseMessage();
  game.Do("press share_first\nexpect ShareWindow/copy 5");
}
