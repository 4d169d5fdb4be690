#include <gtest/gtest.h>

#include "engine/app/console.h"
#include "game/common/data/calendar.h"
#include "game/common/data/clan_data.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/channels/channel_names.h"
#include "game/lobby/channels/channel_select_ui.h"
#include "game/lobby/channels/texts.h"
#include "game/lobby/common/network_lobby.h"
#include "game/lobby/rooms/quick_match.h"
#include "game/lobby/rooms/room_list_ui.h"
#include "game/start/home/lobby_main_ui.h"
#include "messages/channels.h"
#include "messages/clans.h"
#include "messages/friends.h"
#include "messages/rooms.h"
#include "messages/sign_in.h"
#include "online_game.h"
#include "servers/accounts/accounts.h"

struct Popup_InviteMessageUI;
struct ServerSelectUI;

TEST(Server, CanBeChangedAndChangedBack) {
  OnlineGame game;
  game.EnterLobby("veteran");
  for (int server : {1, 0}) {
    game.Do("press ServerText\nexpect ServerSelectUI 5\npress ServerOBJ[" + std::to_string(server) + "]\npress enter");
    EXPECT_TRUE(game.Until([] { return !UIManager::IsOpen<ServerSelectUI>(); }));
    EXPECT_EQ(UserInfo::User().my_server, server);
    EXPECT_EQ(UserInfo::Clan().clan_master_name, "Veteran");
    EXPECT_EQ(game.Message(), "");
    EXPECT_FALSE(UIManager::IsOpen<Popup_LoadingUI>());
  }
  EXPECT_FALSE(GameNet::Instance()->ServerPublicKey.empty());
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
}

TEST(Server, MaySendMessagesWithoutEffect) {
  OnlineGame game;
  game.EnterLobby("veteran");
  for (uint16_t message : {XQ_PLAYTIME_NOTICE, XQ_EMBLEM_STATELIST_NOTICE, XQ_PLATFORM_PAGEURL_INFO_ACK})
    GameNet::Instance()->TCP.Inject({message, {}});
  game.Do("wait 2");
  const std::string log = Console::Run("log");
  EXPECT_NE(log.find("RecvPacket : XQ_PLAYTIME_NOTICE"), std::string::npos);
  EXPECT_EQ(log.find("no handler"), std::string::npos);
}

TEST(Server, ChangeLosesNothingThatHappensMeanwhile) {
  OnlineGame game;
  for (int i = 0; i < 50; ++i) game.servers.Post("veteran", "10 SP");
  game.EnterLobby("veteran");
  game.Do("expect letters 5\npress letters\nexpect LobbyMailUI 3\nwait 10\npress receive_all\nkey back\nwait 30");
  UserInfo::MutableUser().attendanceWaits = false;
  bool hasLeft = false;
  NetContent::onReceived = [&](const Packet& packet) { hasLeft = hasLeft || packet.id == ExitGameServerAck::id; };
  game.Do("press ServerText\nexpect ServerSelectUI 5\npress ServerOBJ[1]\npress enter");
  EXPECT_TRUE(game.Until([&] { return hasLeft; }));
  game.servers.Ask("ann", MessengerExProposeFriendReq{"Veteran"});
  game.servers.SkipDays(1);
  Calendar::Set(Calendar::Now() + 24 * 60 * 60);
  EXPECT_TRUE(game.Until([] { return !UIManager::IsOpen<ServerSelectUI>(); }));
  game.Do("wait 5");
  EXPECT_TRUE(UserInfo::User().xq_request_friend.Has("ann"));
  EXPECT_TRUE(UserInfo::User().attendanceWaits) << "a new day";
  game.Do("wait 500");
  EXPECT_EQ(UserInfo::User().letters, 0);
  EXPECT_FALSE(UIManager::IsOpen<Popup_LoadingUI>()) << "no reply is missing";
}

// The answer would get lost between the servers.
TEST(Server, ChangeKeepsPlayersFromAnsweringInvitations) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press ServerText\nexpect ServerSelectUI 5\npress ServerOBJ[1]\npress enter");
  game.servers.Tell("recruit", ClanInviteAck{.inviter = "ann", .clan = "Clan of ann"});
  game.Do("wait 1");
  EXPECT_NE(Console::Run("press Popup_Clan_Invite/accept"), "ok");
  game.Do("expect Popup_Clan_Invite/accept 5");
  EXPECT_EQ(UserInfo::User().my_server, 1);
}

TEST(Server, ListsAreTranslatedBelowTheSettings) {
  OnlineGame game;
  game.EnterLobby("veteran");
  for (const char* list : {"server", "channel"}) {
    TLanguageManager::ChangeLanguage(TLanguageManager::Language::English);
    game.Do(std::string("press ") + list + "\nexpect enter 5\nwait 20\npress menu\nwait 20\npress settings\nwait 20");
    TLanguageManager::ChangeLanguage(TLanguageManager::Language::Thai);
    game.Do("key back\nwait 60\nexpect enter 1");
    EXPECT_TRUE(game.ShowsText(GetText(Texts::quiet))) << list;
    game.Do("press enter\nwait 60");
  }
}

// The client only learns at sign-in which items have expired.
TEST(Server, ChangeKeepsExpiredWeaponsUntilTheNextSignIn) {
  OnlineGame game;
  game.servers.Change("veteran", [](servers::Account& account) {
    XQ_ITEM& gun = *account.FindItem(account.wares.wares[0].iware[XQ_WARE::Main]);
    gun.timeleft = 1;
    account.rentals[gun.itemcode] = 24 * 60 * 60 + std::time(nullptr);
  });
  game.EnterLobby("veteran");
  const int32_t gun = UserInfo::User().xq_ware[0].iware[XQ_WARE::Main];
  game.servers.SkipDays(2);
  game.Do("press ServerText\nexpect ServerSelectUI 5\npress ServerOBJ[1]\npress enter");
  EXPECT_TRUE(game.Until([] { return !UIManager::IsOpen<ServerSelectUI>(); }));
  game.Do("press inventory\nexpect InventoryUI 3\npress exitBtn\nwait 60");
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
  game.ReturnToTitle();
  game.EnterLobby("veteran");
  EXPECT_FALSE(UserInfo::User().xq_item.Has(gun));
}

// A server that doesn't answer locks nobody out, even after a change of servers.
TEST(Server, ThatDoesNotAnswerAfterAChangeDoesNotLockPlayersOut) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("press ServerText\nexpect ServerSelectUI 5\npress ServerOBJ[1]\npress enter");
  EXPECT_TRUE(game.Until([] { return !UIManager::IsOpen<ServerSelectUI>(); }));
  game.Do("wait 60");
  game.servers.Break("roomlist:silent");
  game.Do("press rooms\nwait 2000");
  EXPECT_FALSE(UIManager::IsOpen<Popup_LoadingUI>());
  EXPECT_EQ(game.Message(), GetText(Texts::noAnswer));
}

TEST(Server, ChoiceCanBeCancelled) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("press ServerText\nexpect ServerSelectUI 5\npress enter\nexpect rooms 1");  // the current server
  game.Do("press ServerText\nexpect ServerSelectUI 5");
  UserInfo::MutableUser().clan_in_grade = GradeInClan::GRADE_AWAITER;
  game.Do("press ServerOBJ[2]\npress enter");
  EXPECT_EQ(game.Message(), GetText(Texts::onlyClanMembers)) << "for clans";
  game.CloseMessage();
  game.Do("press ServerOBJ[0]\npress enter\nexpect rooms 1");
  for (const char* kind : {"Server", "Channel"})
    game.Do(fmt::format("press {0}Text\nexpect {0}SelectUI 5\npress exitBtn\nexpect rooms 1", kind));
}

TEST(Server, ChangeThatFailsLeadsToTheTitle) {
  const std::pair<const char*, int> cases[] = {
      {"relogin:refuse", Texts::notConnected},        {"connection:refuse", Texts::notConnected},
      {"senduserdata:refuse", Texts::notConnected},   {"messenger_ex_login:refuse", Texts::notConnected},
      {"exitgameserver:silent", Texts::notConnected}, {"channellist:full", Texts::noFreeSlot},
      {"enterchannel:refuse", Texts::noFreeSlot},     {"enterchannel:silent", Texts::notConnected},
  };
  OnlineGame game;
  for (auto& [fault, text] : cases) {
    SCOPED_TRACE(fault);
    game.EnterLobby("veteran");
    ASSERT_TRUE(game.servers.Break(fault));
    game.Do("press ServerText\nexpect ServerSelectUI 5\npress ServerOBJ[1]\npress enter");
    EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }, 40));
    EXPECT_EQ(game.Message(), GetText(text));
    game.CloseMessage();
    game.EndFault(fault);
    game.Do("expect LoginUI 20");
  }
}

TEST(Server, ChangeTriesAnotherChannelAfterARefusal) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.servers.Break("enterchannel:full");
  NetContent::onReceived = [&](const Packet& packet) {
    if (packet.id == EnterChannelAck::id) game.EndFault("enterchannel");
  };
  game.Do("press ServerText\nexpect ServerSelectUI 5\npress ServerOBJ[1]\npress enter");
  EXPECT_TRUE(game.Until([] { return !UIManager::IsOpen<ServerSelectUI>(); }));
  EXPECT_EQ(game.Message(), "");
  EXPECT_EQ(UserInfo::User().my_server, 1);
  EXPECT_EQ(UserInfo::User().my_channel, 2);
}

TEST(Channel, CanBeChanged) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("press ChannelText\nexpect ChannelSelectUI 5\npress enter");
  EXPECT_TRUE(game.Until([] { return !UIManager::IsOpen<ChannelSelectUI>(); }))
      << "choosing the current channel only closes the list";
  EXPECT_TRUE(game.Until([] { return !UIManager::IsOpen<Popup_LoadingUI>(); }));

  UserInfo::MutableUser().clan_in_grade = GradeInClan::GRADE_AWAITER;
  struct {
    int number;
    CHANNEL_TYPE type;
    int text;
  } refused[] = {{12, CHANNEL_TYPE::CT_RANK_CHANNEL, Texts::onlyBeginners},
                 {13, CHANNEL_TYPE::CT_CLAN_CHANNEL, Texts::onlyClanMembers}};
  game.Do("press ChannelText\nexpect ChannelSelectUI 5");
  for (auto& c : refused) {  // each further down in the list
    game.Do("press ChannelOBJ[\"" + ChannelName(c.number, c.type) + "\"]\npress enter");
    EXPECT_EQ(game.Message(), GetText(c.text));
    game.CloseMessage();
    game.Do("touch 1 down 480 420\ntouch 1 move 480 370\ntouch 1 move 480 20\nwait 20\ntouch 1 up 480 20\nwait 30");
  }
  game.Do("press ChannelOBJ[\"" + ChannelName(9, CHANNEL_TYPE::CT_GENERAL) + "\"]\npress enter\nexpect ChannelText 5");
  EXPECT_EQ(UserInfo::User().my_channel, 9);
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
}

TEST(Channel, ForClansIsNamedAccordinglyAndHasNoQuickMatch) {
  OnlineGame game;
  game.EnterLobby("veteran");
  for (CHANNEL_TYPE type : {CHANNEL_TYPE::CT_CLAN_CHANNEL, CHANNEL_TYPE::CT_GENERAL}) {
    game.servers.Tell("veteran", EnterChannelAck{.channelType = type, .entered = true});
    game.Do("wait 2");
    EXPECT_EQ(UIManager::GetUI<Lobby_MainUI>(false)->ChannelText->text, MyChannelName());
    EXPECT_EQ(World::FindComponent<QuickMatch>()->quickMatchLock->IsActive(), type == CHANNEL_TYPE::CT_CLAN_CHANNEL);
  }
}

// A player may leave their clan there.
TEST(Channel, ForClansRefusesOthersWithAReason) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.servers.Ask("ann", CreateRoomReq{.name = "war", .maxUsers = 4});
  game.Do("press rooms\nexpect WaitingRoomOBJ[\"war\"] 5\nwait 3");
  game.servers.Tell("veteran", EnterChannelAck{.channelType = CHANNEL_TYPE::CT_CLAN_CHANNEL, .entered = true});
  UserInfo::MutableUser().clan_in_grade = GradeInClan::GRADE_NOCLAN;
  game.servers.Break("createroom:refuse");
  game.servers.Break("enterroom:refuse");
  for (const char* attempt : {"press WaitingRoomOBJ[\"war\"]\npress Lobby_WaitingRoomUI/join",
                              "press Lobby_WaitingRoomUI/create\npress Popup_CreateRoomUI/create"}) {
    game.Do("wait 20\n" + std::string(attempt) + "\nwait 20");
    EXPECT_EQ(game.Message(), GetText(Texts::onlyClanMembers)) << attempt;
    game.CloseMessage();
  }
}

// A player is always in a channel: after a refusal, they return to the previous one, or to any with room.
TEST(Channel, RefusalLeadsBackToThePreviousOne) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("press ChannelText\nexpect ChannelSelectUI 5\npress ChannelOBJ[4]");
  game.servers.Break("enterchannel:refuse");
  game.Do("press enter");
  EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }));
  EXPECT_EQ(game.Message(), GetText(Texts::onlyBeginners));
  game.servers.Break("enterchannel:none");
  EXPECT_TRUE(game.Until([] { return !UIManager::IsOpen<ChannelSelectUI>(); }));
  EXPECT_LT(UserInfo::User().my_channel, 5);
}

// Beginners can't return to their channel after their first promotion.
TEST(Channel, RefusalByBothLeadsToAnotherOne) {
  OnlineGame game;
  const auto promote = [&](int rank) {
    game.servers.Change("recruit", [=](servers::Account& account) { account.user.rank = rank; });
  };
  promote(0);
  game.EnterLobby("recruit");
  ASSERT_EQ(UserInfo::User().my_channel, 11);
  promote(1);
  constexpr int unknown = 99;
  World::FindComponent<Network_Lobby>()->Run(UIManager::GetUI<ChannelSelectUI>(true)->GoTo(unknown));
  EXPECT_TRUE(game.Until([] { return UserInfo::User().my_channel < 11; }));
  game.Do("wait 20");
  EXPECT_EQ(game.Message(), GetText(Texts::chooseChannel)) << "about the channel that the player wanted to enter";
}

TEST(Channel, ChangeWithoutAReplyLeadsPromotedPlayersToAnotherOne) {
  OnlineGame game;
  game.servers.Change("recruit", [](servers::Account& account) { account.user.rank = 0; });
  game.EnterLobby("recruit");
  game.servers.Change("recruit", [](servers::Account& account) { account.user.rank = 1; });
  game.servers.Break("leavechannel:silent");
  game.Do("press ChannelText\nexpect ChannelSelectUI 5\npress ChannelOBJ[4]\npress enter");
  EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }, 40));
  game.CloseMessage();
  EXPECT_TRUE(game.Until([] { return UserInfo::User().my_channel < 11; }, 5));
  game.Do("expect quick_match 5\npress quick_match\nexpect Popup_QuickStartUI/cancel 3");
}

TEST(Channel, ChangeWithoutAReplyLeadsBackToThePreviousOne) {
  OnlineGame game;
  for (const char* fault : {"leavechannel:silent", "game:dead"}) {
    SCOPED_TRACE(fault);
    game.EnterLobby("veteran");
    game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
    game.Do("press ChannelText\nexpect ChannelSelectUI 5\npress ChannelOBJ[4]");
    game.servers.Break(fault);
    game.Do("press enter");
    EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }, 40));
    game.CloseMessage();
    game.EndFault(fault);
    game.Do("expect rooms 5\npress rooms\nexpect WaitingRoomOBJ[\"duel\"] 5");
    game.ReturnToTitle();
  }
}

// Joining a friend changes the channel while the list of rooms is open.
TEST(Channel, ChangeUpdatesTheListOfRooms) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.Do("press rooms\nexpect Lobby_WaitingRoomUI/create 5");
  const auto rooms = UIManager::GetUI<Lobby_WaitingRoomUI>(false);
  EXPECT_TRUE(rooms->Info(1));
  rooms->Run(UIManager::GetUI<ChannelSelectUI>(true)->GoTo(9));
  game.Do("wait 20");
  EXPECT_EQ(UserInfo::User().my_channel, 9);
  EXPECT_FALSE(rooms->Info(1));
}

// Another room may have the same number there.
TEST(Channel, ChangeEndsAnInvitation) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.Do("wait 30");
  game.servers.Ask("ann", InvitationReq{UserInfo::User().id, "come"});
  game.Do("expect invitation 1\npress ChannelText\nexpect ChannelSelectUI 1\npress ChannelOBJ[3]\npress enter");
  game.Do("expect quick_match 2");
  EXPECT_NE(Console::Run("expect invitation 0"), "ok");

  game.Do("press rooms\nexpect Lobby_WaitingRoomUI/create 5\nwait 20");
  game.servers.Ask("ann", InvitationReq{UserInfo::User().id, "come"});
  game.Do("expect Popup_InviteMessageUI/accept 1");
  UIManager::GetOpen<Lobby_WaitingRoomUI>()->Run(UIManager::GetUI<ChannelSelectUI>(true)->GoTo(9));
  game.Do("wait 20");
  EXPECT_FALSE(UIManager::IsOpen<Popup_InviteMessageUI>());
}

// Two layouts share this message number. A malformed name must not cause the list to be read in the other layout.
TEST(ChannelUsers, AreReadInTheRequestedLayout) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("wait 60");
  UserListInChannelAck list;
  list.withRooms = true;
  list.users = {{.id = 77, .nickname = "Veteran"}};
  Packet packet = Pack(list);
  packet.payload.push_back(0);  // one byte too many
  GameNet::Instance()->TCP.Inject(packet);
  game.Do("wait 5");
  EXPECT_EQ(UserInfo::User().id, 77);
}
