/*
 * Drives simulated clients and a simulated clock to check how bots join, leave and start rooms,
 * quick matches and clans. The fixture owns servers with bots switched on and one client, ann;
 * tests sign in more clients as they need them. A test sends requests, lets simulated seconds pass
 * with Advance, and then asks for the state that a client sees. Ask waits for its answer and Send
 * doesn't, so Settle usually follows Send before the clock moves. The waiting times are part of
 * the checks, because some tests fail if a bot acts too early and others if it acts too late.
 */
#include <gtest/gtest.h>

#include <list>

#include "messages/channels.h"
#include "messages/chat.h"
#include "messages/clans.h"
#include "messages/find.h"
#include "messages/friends.h"
#include "messages/match_rounds.h"
#include "messages/match_start.h"
#include "messages/rooms.h"
#include "servers/accounts/accounts.h"
#include "sign_in.h"

using namespace servers;

namespace {

// GoogleTest builds a new fixture for each test, so the servers, the clock and ann's connection
// start afresh and no test depends on the rooms of another.
struct ServerBots : testing::Test {
  static Options WithBots() {
    Options options = Options::ForTests(CONTENT_FOLDER);
    options.bots = true;
    return options;
  }
  // Looks a room up by its title in the list that ann receives. If no title matches, the result is
  // an empty Room_Info, and the tests read its room_id of 0 as "there is no such room".
  Room_Info Called(const std::string& title) {
    for (const Room_Info& room : ann.Ask<RoomListAck>(RoomListReq{}).rooms)
      if (room.room_name == title) return room;
    return {};
  }
  // Runs while the members still exist, so each test also fails if the servers have logged a
  // complaint that the test itself didn't notice.
  void TearDown() override { EXPECT_EQ(servers.Complaints(), std::vector<std::string>()); }

  // Has to stay above ann: members are initialised in the order of their declaration, and ann
  // signs in to these servers. They are destroyed in reverse order, so the client goes first.
  Servers servers{WithBots()};
  RawClient ann = InLobby(servers, "ann");
};

}  // namespace

// Each case signs in its own client, whose connection ends with the loop body, so the cases follow
// each other on the same servers and clock.
TEST_F(ServerBots, JoinAPlayersRoomAndPlay) {
  struct {
    const char* client;
    uint8_t channel;
    EGameModeType mode;
  } cases[] = {
      {"bob", 1, EGameModeType::MODETYPE_TEAM},
      {"dan", 5, EGameModeType::MODETYPE_TEAM},
      {"cid", 11, EGameModeType::MODETYPE_TEAM},
      {"veteran", 13, EGameModeType::MODETYPE_CLAN}};  // two general channels, one for beginners, one for clans
  for (auto& c : cases) {
    SCOPED_TRACE(c.client);
    RawClient client = InLobby(servers, c.client);
    EXPECT_TRUE(client.Ask<EnterChannelAck>(EnterChannelReq{c.channel}).entered);
    client.Ask<CreateRoomAck>(CreateRoomReq{.mode = c.mode, .name = "duel", .maxUsers = 8});
    // After 14 seconds, four of the eight seats are taken: the player and three bots.
    servers.Advance(14);
    EXPECT_EQ(client.Ask<UserListInRoomAck>(UserListInRoomReq{}).members.size(), 4u);
    // Looks once a second, from 14 to 53 seconds after the room was created, because a single look
    // could miss a bot that is ready only now and then. The captain is exempt, as the one who
    // starts the match.
    for (int second = 0; second < 40; ++second, servers.Advance(1))
      for (auto& member : client.Ask<UserListInRoomAck>(UserListInRoomReq{}).members)
        EXPECT_TRUE(member.captain || member.ready == StatusType::Ready) << "bots stay ready";
    EXPECT_TRUE(client.Ask<GameStartAck>(GameStartReq{}).started);
  }
}

TEST_F(ServerBots, CarryWeaponsOfTheMode) {
  for (const EGameModeType mode : {EGameModeType::MODETYPE_SNIPER, EGameModeType::MODETYPE_TEAM}) {
    ann.Ask<CreateRoomAck>(CreateRoomReq{.mode = mode, .name = "duel", .maxUsers = 8});
    servers.Advance(14);
    const auto members = ann.Ask<UserListInRoomAck>(UserListInRoomReq{}).members;
    ASSERT_EQ(members.size(), 4u);
    for (auto& member : members) {
      // The captain is ann, who created the room. Her weapon says nothing about the choice of the
      // bots.
      if (member.captain) continue;
      bool isSniper = false;
      // The member list doesn't tell which weapons are carried, so the test reads the bot's
      // account: the serial in the main slot of the first set leads to the item, and its code to
      // the weapon group. An empty slot counts as "not a sniper", which fails in sniper mode only.
      servers.Change(member.nickname, [&](const Account& account) {
        const Goods goods(CONTENT_FOLDER);
        const XQ_ITEM* held = account.FindItem(account.wares.wares.at(0).iware[XQ_WARE::Main]);
        isSniper = held && goods.FindWeapon(held->itemcode)->group == WeaponGroup::Sniper;
      });
      EXPECT_EQ(isSniper, mode == EGameModeType::MODETYPE_SNIPER) << member.nickname;
    }
    ann.Ask<LeaveRoomAck>(LeaveRoomReq{});
    // Gives the bots time to leave the old room, so that they are free for the next mode.
    servers.Advance(10);
  }
}

// Another player's match already has most bots of the channel.
TEST_F(ServerBots, VaryBetweenQuickMatches) {
  RawClient bob = InLobby(servers, "bob");
  for (RawClient* one : {&bob, &ann}) EXPECT_TRUE(one->Ask<EnterChannelAck>(EnterChannelReq{11}).entered);
  // Bob searches first and gets his bots before ann does, which leaves fewer of them to choose
  // from.
  bob.Send(SearchInServerReq{});
  Settle(servers);
  servers.Advance(5);
  std::set<std::string> met;
  for (int match = 0; match < 6; ++match) {
    ann.Send(SearchInServerReq{});
    Settle(servers);
    servers.Advance(5);
    const auto members = ann.Ask<UserListInRoomAck>(UserListInRoomReq{}).members;
    EXPECT_EQ(members.size(), 8u);
    // The names include ann's own. One full match adds 8 names, so six matches with the same bots
    // would leave the set at 8, and the check after the loop needs at least one different bot.
    for (auto& member : members) met.insert(member.nickname);
    ann.Ask<LeaveRoomAck>(LeaveRoomReq{});
    servers.Advance(10);
  }
  EXPECT_GT(met.size(), 8u);
}

TEST_F(ServerBots, PlayQuickMatchesInEveryChannel) {
  // A list, because references to its elements stay valid while more clients are added.
  std::list<RawClient> clients;
  // Two servers with four channels each make eight searches at the same time, by players named p0
  // to p7. The number is the size of the list before the client is added.
  for (const uint16_t server : {0, 1})
    for (const uint8_t channel : {12, 5, 11, 1}) {
      RawClient& client = clients.emplace_back(ConnectToGame(servers, "p" + std::to_string(clients.size()), server));
      EXPECT_TRUE(client.Ask<EnterChannelAck>(EnterChannelReq{channel}).entered);
      client.Send(SearchInServerReq{});
    }
  Settle(servers);
  servers.Advance(3);
  for (RawClient& client : clients) {
    ASSERT_TRUE(client.Receive<DataLoadingStart>());
    // Two members are enough here: the player and at least one opponent. The matches compete for
    // the bots, so full rooms can't be expected.
    EXPECT_GE(client.Ask<UserListInRoomAck>(UserListInRoomReq{}).members.size(), 2u);
    client.Ask<LeaveRoomAck>(LeaveRoomReq{});
  }
  // Once the players have left, the bots have 20 seconds to go too. A forgotten quick match would
  // still be in a room list and would keep its bots from ann's search below.
  servers.Advance(20);
  for (RawClient& client : clients)
    for (const Room_Info& room : client.Ask<RoomListAck>(RoomListReq{}).rooms)
      EXPECT_NE(room.room_name, "Quick match") << "all bots have left it";
  ann.Send(SearchInServerReq{});
  Settle(servers);
  servers.Advance(3);
  EXPECT_EQ(ann.Ask<UserListInRoomAck>(UserListInRoomReq{}).members.size(), 8u) << "the bots have come back";
}

TEST_F(ServerBots, MakeRoomForLatecomersInAQuickMatch) {
  // Searches for a quick match and returns the number of the room that the servers assign within
  // three seconds, or 0 if they assign none.
  const auto search = [this](RawClient& client) {
    client.Send(SearchInServerReq{});
    Settle(servers);
    servers.Advance(3);
    return client.Receive<GameRoomIdNotice>().value_or(GameRoomIdNotice{}).room;
  };
  const uint16_t room = search(ann);
  RawClient veteran = InLobby(servers, "veteran");
  EXPECT_EQ(search(veteran), 0) << "ann is still loading";
  // The veteran doesn't search again. The earlier request is still waiting, and the end of ann's
  // loading lets it succeed.
  ann.Send(EndDataLoadingReq{});
  Settle(servers);
  servers.Advance(3);
  EXPECT_EQ(veteran.Receive<GameRoomIdNotice>().value_or(GameRoomIdNotice{}).room, room);
  EXPECT_TRUE(veteran.Receive<DataLoadingStart>());
  const auto members = ann.Ask<UserListInRoomAck>(UserListInRoomReq{}).members;
  // Still eight with the veteran among them, so a bot has given up its seat.
  EXPECT_EQ(members.size(), 8u);
  const auto* late = FindBy(members, &XQ_GAMEROOM_USERINFO::nickname, "Veteran");
  ASSERT_TRUE(late);
  EXPECT_TRUE(late->IsBlue()) << "ann is red";
  veteran.Ask<LeaveRoomAck>(LeaveRoomReq{});
  EXPECT_NE(search(veteran), room) << "the player has just left that one";
}

// Players in other channels have taken all bots but one.
TEST_F(ServerBots, StayIfTheyAreTheOnlyOpponents) {
  std::list<RawClient> clients;
  // The first four players open a match in a channel of their own, and the fifth comes to channel
  // 5 as a second player.
  for (const uint8_t channel : {2, 3, 4, 5, 5}) {
    RawClient& client = clients.emplace_back(ConnectToGame(servers, "p" + std::to_string(clients.size()), 1));
    EXPECT_TRUE(client.Ask<EnterChannelAck>(EnterChannelReq{channel}).entered);
    client.Send(SearchInServerReq{});
    Settle(servers);
    servers.Advance(3);
    // A match takes latecomers only after its player has loaded, so this must be sent before the
    // next player searches.
    client.Send(EndDataLoadingReq{});
    Settle(servers);
    servers.Advance(3);
  }
  // Index 3 in the channels 2, 3, 4, 5, 5 is the first of the two players in channel 5.
  RawClient& first = *std::next(clients.begin(), 3);
  EXPECT_FALSE(first.Receive<GameEndAck>(50)) << "the first player in channel 5 keeps an opponent";
  // Both players of the channel and the one bot that remains.
  EXPECT_EQ(first.Ask<UserListInRoomAck>(UserListInRoomReq{}).members.size(), 3u);
}

// The last player to arrive is the first to search.
TEST_F(ServerBots, JoinEveryPlayerWhoWaitsForAQuickMatch) {
  std::list<RawClient> all;
  for (const char* name : {"bob", "cid", "dan", "eve", "fay"}) all.push_front(InLobby(servers, name));
  for (RawClient& one : all) {
    one.Send(SearchInServerReq{});
    // Settling after each request keeps the searches in the order of the list, from fay to bob.
    Settle(servers);
  }
  servers.Advance(5);
  for (RawClient& one : all) EXPECT_TRUE(one.Receive<GameRoomIdNotice>());
}

TEST_F(ServerBots, DoNotStartAQuickMatchWithoutThePlayer) {
  ann.Send(SearchInServerReq{});
  // Creating a room takes ann out of the search. Both requests use the same connection, so the
  // servers get them in this order.
  ann.Ask<CreateRoomAck>(CreateRoomReq{.name = "duel", .maxUsers = 2});
  servers.Advance(4.5);
  EXPECT_EQ(Called("Quick match").room_id, 0);
}

// Friends join one by one, and each gets a seat beside the others.
TEST_F(ServerBots, MakeRoomForClanMembers) {
  // Keeps the earlier friends connected. A client that was local to the loop would leave the room
  // at the end of its round.
  std::list<RawClient> friends;
  uint16_t room = 0;
  for (const char* name : {"veteran", "bob", "cid", "dan"}) {
    SCOPED_TRACE(name);
    // The clan is set before signing in, so the servers know the player as a member from the
    // start.
    servers.Change(name, [](Account& account) { account.clan = {"Dockers", "Dockers", GradeInClan::GRADE_REGULAR}; });
    RawClient& one = friends.emplace_back(InLobby(servers, name));
    one.Ask<EnterChannelAck>(EnterChannelReq{13});
    servers.Advance(2);
    // Bots have had 14 seconds or more to fill the room when the next friend arrives, so entering
    // works only if they leave seats on the clan's side. The first friend finds room 0 and creates
    // the room instead.
    if (room) EXPECT_EQ(one.Ask<EnterRoomAck>(EnterRoomReq{"", room}).result, EnterRoomAck::Entered);
    else
      room = one.Ask<CreateRoomAck>(CreateRoomReq{.mode = EGameModeType::MODETYPE_CLAN, .name = "war", .maxUsers = 8})
                 .room;
    one.Ask<GameReadyAck>(GameReadyReq{StatusType::Ready});
    servers.Advance(14);
  }
  EXPECT_TRUE(friends.front().Ask<GameStartAck>(GameStartReq{}).started) << "with enough opponents";
}

TEST_F(ServerBots, OpposeAClanOnOtherServers) {
  for (const auto& [server, channel] : {std::pair(1, 13), {2, 4}}) {
    SCOPED_TRACE(server);
    RawClient veteran = ConnectToGame(servers, "veteran", uint16_t(server));
    EXPECT_TRUE(veteran.Ask<EnterChannelAck>(EnterChannelReq{uint8_t(channel)}).entered);
    veteran.Ask<CreateRoomAck>(CreateRoomReq{.mode = EGameModeType::MODETYPE_CLAN, .name = "war", .maxUsers = 8});
    servers.Advance(20);
    // Counts the notices about arrivals in the channel during those 20 seconds. The loop ends at
    // the first wait that brings no further notice.
    int arrivals = 0;
    while (veteran.Receive<EnterChannelNotice>(50)) ++arrivals;
    EXPECT_EQ(arrivals, 1) << "bots without a clan stay away";
    EXPECT_TRUE(veteran.Ask<GameStartAck>(GameStartReq{}).started);
  }
}

TEST_F(ServerBots, LeaveTheLastSeatToAnotherPlayer) {
  // Lets time pass and then counts the members, ann included. With two seats, 1 means that the
  // other seat is free and 2 that a bot has it, as bob never enters the room.
  const auto membersAfter = [this](double seconds) {
    servers.Advance(seconds);
    return ann.Ask<UserListInRoomAck>(UserListInRoomReq{}).members.size();
  };
  ann.Ask<CreateRoomAck>(CreateRoomReq{.name = "duel", .maxUsers = 2});
  EXPECT_EQ(membersAfter(25), 1u) << "a friend may still sign in";
  RawClient bob = InLobby(servers, "bob");
  // Bob is in the channel without a room, so he might want the seat and the bots leave it to him.
  // Once he is out of the channel, a bot takes it within 14 seconds.
  EXPECT_EQ(membersAfter(14), 1u);
  bob.Ask<LeaveChannelAck>(LeaveChannelReq{});
  EXPECT_EQ(membersAfter(14), 2u);
  bob.Ask<EnterChannelAck>(EnterChannelReq{1});
  EXPECT_EQ(membersAfter(2), 2u) << "a stranger doesn't drive the opponent away";
  int32_t friendOfAnn = 0;
  servers.Change("bob", [&](const Account& account) { friendOfAnn = account.usn; });
  // Changes only ann's list. From now on bob counts as her friend, and the bot makes way for him
  // as it didn't for a stranger.
  servers.Change("ann", [&](Account& account) { account.messenger.friends = {friendOfAnn}; });
  EXPECT_EQ(membersAfter(2), 1u) << "a friend gets the seat";
  bob.Ask<LeaveChannelAck>(LeaveChannelReq{});
  EXPECT_EQ(membersAfter(14), 2u);
  bob.Ask<EnterChannelAck>(EnterChannelReq{1});
  EXPECT_EQ(membersAfter(.1), 1u) << "at once, because clients go to a friend's channel and room in one step";
}

TEST_F(ServerBots, KeepARoomForAPlayerWhoReturns) {
  ann.Ask<CreateRoomAck>(CreateRoomReq{.name = "duel", .maxUsers = 8});
  servers.Advance(14);
  const uint16_t room = Called("duel").room_id;
  ann.Ask<LeaveRoomAck>(LeaveRoomReq{});
  // Three seconds are short enough to find the room again, and seven are too long. The bots have
  // to hold an abandoned room for a time between the two.
  servers.Advance(3);
  EXPECT_EQ(ann.Ask<EnterRoomAck>(EnterRoomReq{"", room}).result, EnterRoomAck::Entered);
  ann.Ask<LeaveRoomAck>(LeaveRoomReq{});
  servers.Advance(7);
  EXPECT_EQ(Called("duel").room_id, 0);
}

TEST_F(ServerBots, LeaveTheOtherSideToAnotherClan) {
  // Makes bob a member of a rival clan. The room has four seats, so each side has two, and bots
  // that took both opposing ones would shut him out.
  servers.Change("bob", [](Account& account) { account.clan = {"Otters", "Otters", GradeInClan::GRADE_REGULAR}; });
  RawClient veteran = InLobby(servers, "veteran"), bob = InLobby(servers, "bob");
  for (RawClient* one : {&veteran, &bob}) one->Ask<EnterChannelAck>(EnterChannelReq{13});
  const uint16_t room =
      veteran.Ask<CreateRoomAck>(CreateRoomReq{.mode = EGameModeType::MODETYPE_CLAN, .name = "war", .maxUsers = 4})
          .room;
  servers.Advance(14);
  EXPECT_EQ(bob.Ask<EnterRoomAck>(EnterRoomReq{"", room}).result, EnterRoomAck::Entered);
}

TEST_F(ServerBots, DoNotBecomeCaptainWhileAPlayerIsPresent) {
  const uint16_t room = ann.Ask<CreateRoomAck>(CreateRoomReq{.name = "duel", .maxUsers = 8}).room;
  servers.Advance(14);
  RawClient bob = InLobby(servers, "bob");
  EXPECT_EQ(bob.Ask<EnterRoomAck>(EnterRoomReq{"", room}).result, EnterRoomAck::Entered);
  ann.Ask<LeaveRoomAck>(LeaveRoomReq{});
  // Bob entered last, so he is at the end of the list. The bots have been there longer, so passing
  // the place on by time of arrival alone would make one of them captain.
  EXPECT_EQ(bob.Receive<ChangeOrderNotice>()->user, bob.Ask<UserListInRoomAck>(UserListInRoomReq{}).members.back().id);
}

// Here a bot owns the room and the player is the guest: ann only reports that she is ready, and
// the start has to come from the bot.
TEST_F(ServerBots, StartAMatchWithAPlayerWhoIsReady) {
  servers.Advance(5);
  EXPECT_EQ(ann.Ask<EnterRoomAck>(EnterRoomReq{"", Called("Come in").room_id}).result, 0);
  ann.Ask<GameReadyAck>(GameReadyReq{StatusType::Ready});
  servers.Advance(60);
  EXPECT_TRUE(ann.Receive<DataLoadingStart>());

  servers.Advance(60);
  servers.EndMatch(Called("Come in").room_id);
  servers.Advance(20);
  EXPECT_EQ(ann.Ask<UserListInRoomAck>(UserListInRoomReq{}).members.at(0).nickname, "Mali")
      << "the bot waits for another match";
}

TEST_F(ServerBots, PlayAmongThemselves) {
  std::set<uint8_t> seen;
  for (int second = 0; second < 200; ++second) {
    servers.Advance(1);
    // Samples the state once a second and collects the values, since their order and timing may
    // vary. A state that lasts less than a second could be missed.
    seen.insert(Called("A long duel").room_status);
  }
  EXPECT_TRUE(seen.contains(0) && seen.contains(1) && seen.contains(2));
}

TEST_F(ServerBots, GoThroughEveryRoomState) {
  ann.Ask<CreateRoomAck>(CreateRoomReq{.name = "duel", .maxUsers = 8});
  std::set<StatusType> ready;
  for (int second = 0; second < 90; ++second) {
    servers.Advance(1);
    // Gathers the states that any member shows at some time within 90 seconds, so the bots may go
    // through them in any order.
    for (auto& member : ann.Ask<UserListInRoomAck>(UserListInRoomReq{}).members) ready.insert(member.ready);
  }
  for (StatusType state : {StatusType::None, StatusType::Ready, StatusType::Inventory, StatusType::Other})
    EXPECT_TRUE(ready.contains(state)) << int(state);
  ann.Ask<LeaveRoomAck>(LeaveRoomReq{});

  // Waits until the bots' own match is running, which is status 2, but no longer than 90 seconds.
  // If it doesn't start, the checks below fail instead of the test hanging.
  for (int second = 0; second < 90 && Called("Join the fight").room_status != 2; ++second) servers.Advance(1);
  EXPECT_EQ(ann.Ask<EnterRoomAck>(EnterRoomReq{"", Called("Join the fight").room_id}).result, 0);
  EXPECT_EQ(ann.Ask<IntrusionModeAck>(IntrusionModeReq{}).result, 0) << "a match in progress can be joined";
  ann.Send(EndClientLoadingReq{});
  EXPECT_TRUE(ann.Receive<GameEndAck>());
  servers.Advance(200);
  EXPECT_TRUE(ann.Receive<ChangeOrderNotice>()) << "bots don't stay captain for ever";
}

TEST_F(ServerBots, AcceptFriendsAndSayThatTheyAreBots) {
  ann.Ask<SaveNicknameAck>(SaveNicknameReq{"ann"});
  // Fetches the first friend list, so that the one received below is a later one, sent after the
  // proposal.
  ann.Ask<MessengerExFriendListNotice>(MessengerExMessengerOpen{});
  ann.Send(MessengerExProposeFriendReq{"Suda"});
  ann.Send(MessengerExWhisperReq{"Suda", "Who are you?"});
  Settle(servers);
  servers.Advance(1.5);
  EXPECT_EQ(ann.Receive<MessengerExFriendListNotice>()->friends.at(0).nickname, "Suda");
  EXPECT_TRUE(ann.Receive<MessengerExWhisperAck>()->text.starts_with("I'm a bot"));
}

TEST_F(ServerBots, AcceptInvitations) {
  // The invitation needs the bot's number, which comes from the list of people in the channel, so
  // this is asked before ann goes to a room.
  const auto people = ann.Ask<UserListInChannelAck>(UserListInChannelReq{1, true}).users;
  // Private and with a password, so the second member can only have come by invitation. The other
  // two seats have to stay empty.
  ann.Ask<CreateRoomAck>(CreateRoomReq{.name = "duel", .maxUsers = 4, .isPrivate = true, .password = "secret"});
  ann.Send(InvitationReq{FindBy(people, &XQ_CHANNELUSER::nickname, "Suda")->id});
  Settle(servers);
  servers.Advance(5);
  const auto members = ann.Ask<UserListInRoomAck>(UserListInRoomReq{}).members;
  // Stops the test here if the bot is missing, because the next line reads the second member.
  ASSERT_EQ(members.size(), 2u);
  EXPECT_EQ(members[1].nickname, "Suda");
}

TEST_F(ServerBots, BelongToClans) {
  // Takes one clan notice from the client's queue and tells whether it reports that the client has
  // joined.
  auto isMember = [](RawClient& client) {
    auto news = client.Receive<ClanPopupNotice>();
    return news && news->reason == ClanPopupNotice::Joined;
  };
  ann.Ask<SaveNicknameAck>(SaveNicknameReq{"ann"});
  EXPECT_EQ(ann.Ask<ClanJoinAck>(ClanJoinReq{"Salt Wolves"}).result, ClanJoinAck::Sent);
  servers.Advance(12);
  EXPECT_TRUE(isMember(ann)) << "accepted by the clan's master";

  ann.Ask<EnterChannelAck>(EnterChannelReq{13});
  ann.Ask<CreateRoomAck>(CreateRoomReq{.mode = EGameModeType::MODETYPE_CLAN, .name = "war", .maxUsers = 8});
  servers.Advance(90);
  std::map<std::string, int> fighters;
  for (auto& member : ann.Ask<UserListInRoomAck>(UserListInRoomReq{}).members) ++fighters[member.clan_name];
  // Ann and one bot of her clan. The size of the map below then allows just one other clan name,
  // so the opponents come from a single clan.
  EXPECT_EQ(fighters["Salt Wolves"], 2) << "a clan member joins, too";
  EXPECT_EQ(fighters.size(), 2u);

  RawClient veteran = InLobby(servers, "veteran");
  EXPECT_EQ(veteran.Ask<PlatformClanInviteAck>(PlatformClanInviteReq{"Kamon"}).result, PlatformClanInviteAck::Sent);
  servers.Advance(2);
  EXPECT_EQ(veteran.Ask<OwnClanNotice>(ClanInfoReq{}).clan_member_count, 4u) << "the invited bot has joined";
}
