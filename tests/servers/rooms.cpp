#include "messages/rooms.h"

#include <gtest/gtest.h>

#include "messages/account.h"
#include "messages/match_rounds.h"
#include "messages/match_start.h"
#include "servers/accounts/accounts.h"
#include "servers/rooms/room.h"
#include "sign_in.h"

using namespace servers;

namespace {

constexpr auto teams = EGameModeType::MODETYPE_TEAM, single = EGameModeType::MODETYPE_SINGLE;

struct Rooms : testing::Test {
  uint16_t Create(RawClient& captain, EGameModeType mode, uint8_t most = 4, const std::string& password = "") {
    CreateRoomReq request{
        .mode = mode, .name = "duel", .maxUsers = most, .isPrivate = !password.empty(), .password = password};
    return captain.Ask<CreateRoomAck>(request).room;
  }
  uint8_t Enter(RawClient& client, uint16_t room, const std::string& password = "") {
    return client.Ask<EnterRoomAck>(EnterRoomReq{password, room}).result;
  }
  int32_t CharacterOf(const std::string& account, RawClient& client) {
    return client.Ask<UserDataInDbNotice>(GetDbDataReq{PlatformIdOf(servers, account), PlatformType::VARNID}).fg_usn;
  }
  void TearDown() override { EXPECT_EQ(servers.Complaints(), expectedComplaints); }

  Servers servers{Options::ForTests(CONTENT_FOLDER)};
  std::vector<std::string> expectedComplaints;
  RawClient ann = InLobby(servers, "ann"), bob = InLobby(servers, "bob");
};

}  // namespace

TEST_F(Rooms, OnePlayerCreatesARoomAndAnotherEnters) {
  servers.Change("ann", [](Account& account) { account.nameColour = "5"; });
  uint16_t room = Create(ann, teams);
  const auto made = bob.Receive<CreateRoomNotice>();
  EXPECT_EQ(made->room.room_name, "duel");
  EXPECT_EQ(made->room.color_captain, "5");
  EXPECT_EQ(bob.Ask<RoomListAck>(RoomListReq{}).rooms.at(0).currentuser_count, 1);
  EXPECT_EQ(Enter(bob, room), 0);
  EXPECT_EQ(ann.Receive<EnterRoomNotice>()->member.pos, 1) << "the other team has room";
  UserListInRoomAck members = bob.Ask<UserListInRoomAck>(UserListInRoomReq{});
  ASSERT_EQ(members.members.size(), 2u);
  EXPECT_TRUE(members.members[0].captain);
  EXPECT_FALSE(members.members[1].captain);
}

TEST_F(Rooms, EntryCanBeRefused) {
  RawClient eve = InLobby(servers, "eve");
  uint16_t room = Create(ann, single, 2, "secret");
  EXPECT_EQ(Enter(bob, room, "guess"), 1);
  EXPECT_EQ(Enter(bob, 77), 2);
  EXPECT_EQ(Enter(bob, room, "secret"), 0);
  EXPECT_EQ(Enter(eve, room, "secret"), 5);
}

TEST_F(Rooms, TheNextMemberBecomesCaptain) {
  Enter(bob, Create(ann, single));
  ann.Ask<LeaveRoomAck>(LeaveRoomReq{});
  EXPECT_TRUE(bob.Receive<ChangeOrderNotice>());
  bob.Ask<LeaveRoomAck>(LeaveRoomReq{});
  EXPECT_TRUE(ann.Ask<RoomListAck>(RoomListReq{}).rooms.empty());
}

TEST_F(Rooms, OnlyTheCaptainChangesSettingsAndAllAreNotified) {
  Enter(bob, Create(ann, single));
  ann.Send(ChangeGameTypeReq{teams});
  EXPECT_EQ(bob.Receive<ChangeGameTypeAck>()->mode, teams);
  EXPECT_EQ(bob.Receive<ChangeVictoryConditionAck>()->condition, 5);
  bob.Send(ChangeGameTypeReq{single});
  Settle(servers);
  EXPECT_EQ(servers.FindRoom(1)->state.room_type, teams);
  expectedComplaints = {"game 0 bob: may not change a room"};
}

// Captains with a slow connection start the match, or leave, before their client has followed the new mode.
TEST_F(Rooms, FitANewModeAtOnce) {
  Enter(bob, Create(ann, single));
  bob.Ask<GameReadyAck>(GameReadyReq{StatusType::Ready});
  ann.Send(ChangeGameTypeReq{EGameModeType::MODETYPE_SNIPER});
  EXPECT_FALSE(ann.Ask<GameStartAck>(GameStartReq{}).started) << "bob may need another weapon";
  bob.Ask<GameReadyAck>(GameReadyReq{StatusType::Ready});
  ann.Send(ChangeGameTypeReq{EGameModeType::MODETYPE_EVENT});
  EXPECT_TRUE(ann.Ask<GameStartAck>(GameStartReq{}).started);
  EXPECT_EQ(servers.FindRoom(1)->state.map, 61);
  ann.Send(ChangeGameMapReq{61});  // too late, which isn't an error
  ann.Ask<LeaveRoomAck>(LeaveRoomReq{});
  ann.Send(ChangeGameMapReq{61});
}

TEST_F(Rooms, RemovedPlayersAreNotified) {
  Enter(bob, Create(ann, single));
  uint16_t bobsId = ann.Receive<EnterRoomNotice>()->member.id;
  ann.Send(ForcedLeaveRoomReq{bobsId});
  Settle(servers);
  bob.Send(UserLocationReq{2});  // pressed before the notice arrived, which isn't an error
  bob.Send(InvitationReq{bobsId, "come"});
  bob.Send(IntrusionModeReq{});
  EXPECT_TRUE(bob.Receive<ForcedLeaveRoomAck>());
  EXPECT_EQ(ann.Receive<LeaveRoomNotice>()->user, bobsId);
}

TEST_F(Rooms, AMatchStartsWhenAllAreReadyAndReturnsToTheRoom) {
  uint16_t room = Create(ann, teams);
  Enter(bob, room);
  EXPECT_FALSE(ann.Ask<GameStartAck>(GameStartReq{}).started);
  bob.Ask<GameReadyAck>(GameReadyReq{StatusType::Ready});
  EXPECT_TRUE(ann.Ask<GameStartAck>(GameStartReq{}).started);
  ann.Send(GameStartReq{});  // after a timeout, players repeat the request
  bob.Send(IntrusionModeReq{});
  EXPECT_EQ(bob.Receive<GameRoomStatusNotice>()->status, 1);
  for (int member = 0; member < 2; ++member) {
    EXPECT_NE(bob.Receive<UserDbInfoNotice>()->member.xq_equip_weapon_info.at(0).primary_unique_id, 0)
        << "nobody goes unarmed";
  }
  EXPECT_NE(bob.Receive<UserReadyNotice>()->port, 0);
  EXPECT_EQ(bob.Receive<DataLoadingStart>()->room, room);

  servers.EndMatch(room);
  EXPECT_TRUE(bob.Receive<GameEndAck>());
  EXPECT_EQ(bob.Ask<UserListInRoomAck>(UserListInRoomReq{}).members[1].ready, StatusType::None);
}

TEST_F(Rooms, TeamsSwapAfterEveryMatchIfTheHostWantsIt) {
  const uint16_t room = Create(ann, teams);
  Enter(bob, room);
  EXPECT_TRUE(ann.Ask<ChangeTeamSwapAck>(ChangeTeamSwapReq{true}).teamSwap);
  for (const int seatOfBob : {0, 1, 0}) {
    bob.Ask<GameReadyAck>(GameReadyReq{StatusType::Ready});
    EXPECT_TRUE(ann.Ask<GameStartAck>(GameStartReq{}).started);
    servers.EndMatch(room);
    const auto members = bob.Ask<UserListInRoomAck>(UserListInRoomReq{}).members;
    EXPECT_EQ(members[0].pos, 1 - seatOfBob);
    EXPECT_EQ(members[1].pos, seatOfBob);
  }
}

// One player has returned, one joined late, and one loses the connection. The match goes on while there is an opponent.
TEST_F(Rooms, AMatchEndsWhenOnePlayerIsLeft) {
  uint16_t room =
      ann.Ask<CreateRoomAck>(CreateRoomReq{.mode = single, .name = "duel", .maxUsers = 4, .intrude = true}).room;
  Enter(bob, room);
  bob.Ask<GameReadyAck>(GameReadyReq{StatusType::Ready});
  EXPECT_TRUE(ann.Ask<GameStartAck>(GameStartReq{}).started);
  auto status = [&] {
    Settle(servers);
    return servers.FindRoom(room)->status;
  };
  {
    RawClient eve = InLobby(servers, "eve");
    Enter(eve, room);
    EXPECT_EQ(eve.Ask<IntrusionModeAck>(IntrusionModeReq{}).result, 8) << "still loading";
    for (RawClient* client : {&ann, &bob}) client->Send(EndDataLoadingReq{});
    Settle(servers);
    servers.Advance(1);
    EXPECT_EQ(eve.Ask<IntrusionModeAck>(IntrusionModeReq{}).result, 0);
    EXPECT_TRUE(eve.Receive<DataLoadingStart>());
    ann.Send(EndClientLoadingReq{});
    EXPECT_EQ(status(), Room_Info::Playing);
  }
  EXPECT_TRUE(ann.Receive<GameEndAck>() && bob.Receive<GameEndAck>());
  EXPECT_EQ(status(), Room_Info::Waiting);
}

TEST_F(Rooms, MatchesGiveExperienceAndRanks) {
  Create(ann, single);
  int32_t character = CharacterOf("ann", ann);
  servers.Change("ann", [](Account& account) { account.unclaimedResult = {.kills = 30, .maxReward = {400, 0}}; });
  ann.Send(SaveGamePointInDbReq{.character = character, .check = 1000, .checkConstant = 1300});
  ann.Send(EndClientLoadingReq{});
  EXPECT_EQ(ann.Receive<IncreaseClassNotice>()->rank, 1);
  EXPECT_EQ(ann.Receive<UserRankNotice>()->rank, 1);
}

TEST_F(Rooms, TestsCanSendAnyMessageToAClient) {
  servers.Tell("ann", EntireMsgNotice{"hello"});
  EXPECT_EQ(ann.Receive<EntireMsgNotice>()->message, "hello");
}

TEST_F(Rooms, QuickMatchesJoinWaitingPlayersOnChangingMaps) {
  std::set<uint8_t> maps;
  for (int match = 0; match < 3; ++match) {
    for (RawClient* client : {&ann, &bob}) {
      EXPECT_TRUE(client->Ask<PlatformQuickMatchCheckAck>(PlatformQuickMatchCheckReq{}).allowed);
      client->Send(SearchInServerReq{});
    }
    Settle(servers);
    servers.Advance(5);
    EXPECT_EQ(ann.Receive<GameRoomIdNotice>()->room, bob.Receive<GameRoomIdNotice>()->room);
    EXPECT_TRUE(ann.Receive<DataLoadingStart>() && bob.Receive<DataLoadingStart>());
    if (match != 1)  // the second match is left early
      for (const char* who : {"ann", "bob"}) servers.Change(who, [](Account& account) { ++account.record.matches; });
    maps.insert(ann.Ask<UserListInRoomAck>(UserListInRoomReq{}).map);
    for (RawClient* client : {&ann, &bob}) client->Ask<LeaveRoomAck>(LeaveRoomReq{});
  }
  EXPECT_EQ(maps.size(), 3u);
}

TEST_F(Rooms, OthersInTheChannelLearnOfQuickMatches) {
  RawClient eve = InLobby(servers, "eve");
  for (RawClient* client : {&ann, &bob}) client->Send(SearchInServerReq{});
  Settle(servers);
  servers.Advance(5);
  const auto made = eve.Receive<CreateRoomNotice>();
  ASSERT_TRUE(made);
  EXPECT_EQ(made->room.currentuser_count, 2);
  for (int i = 0; i < 2; ++i) EXPECT_EQ(eve.Receive<ChangeUserLocationNotice>()->room, made->room.room_id);
}

TEST_F(Rooms, QuickMatchesIgnorePlayersWhoLeftTheChannel) {
  for (RawClient* client : {&ann, &bob}) {
    client->Send(SearchInServerReq{});
    client->Ask<LeaveChannelAck>(LeaveChannelReq{});
  }
  servers.Advance(5);
  EXPECT_FALSE(servers.FindRoom(1));
}
