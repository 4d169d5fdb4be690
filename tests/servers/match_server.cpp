/*
 * Plays matches against running servers to check who may enter, when rounds start and end, and how
 * respawning, scores and late arrivals work. Lobby messages go through RawClient or Servers::Ask,
 * match messages as datagrams through SendInMatch or the real socket of Connection. The tests move
 * the servers' time with Advance, so a message must be delivered before the step that should take
 * it into account. Members of a room are addressed by index, in the order in which they joined.
 */
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include "duel.h"
#include "messages/lobby.h"
#include "messages/match.h"
#include "messages/match_rounds.h"
#include "messages/match_start.h"
#include "messages/rooms.h"
#include "servers/accounts/accounts.h"
#include "servers/match/navigation_graph.h"
#include "servers/rooms/room.h"
#include "sign_in.h"
#include "tests/arms.h"

using namespace servers;

namespace {

sockaddr_in Place(const std::string& address, uint16_t port) {
  sockaddr_in place{};
  place.sin_family = AF_INET;
  place.sin_port = htons(port);
  inet_pton(AF_INET, address.c_str(), &place.sin_addr);
  return place;
}

// Sends datagrams to a match server, from one of this machine's addresses.
class Connection {
 public:
  // The member initialisers have already opened the socket when this body runs, so bind can give
  // it the sender address; port 0 lets the system choose one. The receive timeout of 300000
  // microseconds is what lets IsAccepted return when the server stays silent.
  Connection(const std::string& from, const UserReadyNotice& match) : server(Place(match.address, match.port)) {
    const sockaddr_in own = Place(from, 0);
    EXPECT_EQ(bind(connection, reinterpret_cast<const sockaddr*>(&own), sizeof own), 0);
    const timeval patience{0, 300000};
    setsockopt(connection, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
  }
  ~Connection() { close(connection); }
  template <class Request>
  void Tell(const Request& request) {
    const auto datagram = ToUdpFrame(Pack(request));
    sendto(connection, datagram.data(), datagram.size(), 0, reinterpret_cast<const sockaddr*>(&server), sizeof server);
  }
  // Sends the request and skips other datagrams until an EnterAck arrives. A refusal shows only as
  // silence: recv fails after 0.3 seconds without a datagram, and the loop ends with false.
  bool IsAccepted(const EnterReq& request) {
    Tell(request);
    uint8_t answer[2048];
    for (ssize_t size = 0; (size = recv(connection, answer, sizeof answer, 0)) > 0;)
      if (const auto packet = FromUdpFrame({answer, size_t(size)}); packet && packet->id == uint16_t(EnterAck::id))
        return true;
    return false;
  }

 private:
  const sockaddr_in server;
  const int connection = socket(AF_INET, SOCK_DGRAM, 0);
};

}  // namespace

// Brings ann, bob and cid to the point where the match has been announced but ann hasn't reported
// the end of loading. The servers are declared before ann because InLobby needs them; members are
// destroyed in reverse order, so her connection goes first.
struct DuelServer : testing::Test {
  DuelServer() {
    ann.Ask<CreateRoomAck>(CreateRoomReq{.mode = EGameModeType::MODETYPE_SINGLE, .name = "duel", .maxUsers = 4});
    for (const char* name : {"bob", "cid"}) {
      servers.Ask(name, EnterRoomReq{"", 1});
      servers.Ask(name, GameReadyReq{StatusType::Ready});
    }
    ann.Send(GameStartReq{});
    match = ann.Receive<UserReadyNotice>().value();
    // Ann created the room and is its first member. The request has to name both her number in the
    // room and her account, as the test with a wrong account shows.
    request.user = servers.FindRoom(1)->state.members.at(0).id;
    servers.Change("ann", [&](const Account& account) { request.account = account.usn; });
  }

  Servers servers{Options::ForTests(CONTENT_FOLDER)};
  RawClient ann = InLobby(servers, "ann");
  UserReadyNotice match;
  EnterReq request;
};

TEST_F(DuelServer, OnlyAcceptsPlayersFromTheirOwnAddress) {
  EXPECT_FALSE(Connection("127.0.0.9", match).IsAccepted(request));
  EXPECT_TRUE(Connection("127.0.0.1", match).IsAccepted(request));
  ++request.account;
  EXPECT_FALSE(Connection("127.0.0.1", match).IsAccepted(request));
}

// They would have full health again, and be invisible.
TEST_F(DuelServer, DoesNotLetPlayersReturnAfterLeaving) {
  Connection connection("127.0.0.1", match);
  // An exit that arrives before she has loaded must not shut her out. The same message at the end
  // of the test, after she has loaded and time has passed, must.
  connection.Tell(ExitDuringPlayReq{request.user});
  EXPECT_TRUE(connection.IsAccepted(request)) << "a late message of the previous match";
  ann.Send(EndDataLoadingReq{});
  // Waiting for an answer on the same connection ensures that the servers have read the message
  // before it; otherwise time could advance while she still counts as loading.
  ann.Ask<CheckBalanceAck>(CheckBalanceReq{});
  servers.Advance(20);
  EXPECT_TRUE(connection.IsAccepted(request)) << "after a timeout";
  servers.Advance(10);
  connection.Tell(ExitDuringPlayReq{request.user});
  EXPECT_FALSE(connection.IsAccepted(request));
}

TEST_F(DuelServer, EndsIfAllOthersLeaveDuringLoading) {
  for (const char* name : {"bob", "cid"}) servers.Ask(name, LeaveRoomReq{});
  EXPECT_TRUE(Connection("127.0.0.1", match).IsAccepted(request));
  ann.Send(EndDataLoadingReq{});
  ann.Ask<CheckBalanceAck>(CheckBalanceReq{});
  servers.Advance(1);
  EXPECT_TRUE(ann.Receive<GameEndAck>());
}

// The previous match, of which some messages were still to come, was taken for the new one.
TEST(MatchServer, TrainingCanStartRightAfterAMatch) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  BeginDuel(servers);
  servers.EndMatch(1);
  for (const char* name : {"ann", "bob"}) servers.Ask(name, LeaveRoomReq{});
  servers.Ask("ann", CreateRoomReq{.mode = EGameModeType::MODETYPE_TRAINING, .name = "range", .maxUsers = 1});
  servers.Ask("ann", GameStartReq{});
  servers.Ask("ann", EndDataLoadingReq{});
  EXPECT_EQ(servers.FindRoom(1)->status, Room_Info::Playing);
}

// The others start after a while, and see her character standing there.
TEST(MatchServer, PlayersAreInTheMatchWhileTheyStillLoad) {
  // The two runs differ in whether bob shoots ann's character while she loads. Without the shot
  // she joins the running round and gets a GameStartNotice; with it the round is over, and the end
  // of her loading is answered with an EndDataLoadingAck.
  for (const bool isShot : {false, true}) {
    SCOPED_TRACE(isShot);
    Servers servers(Options::ForTests(CONTENT_FOLDER));
    RawClient ann = InLobby(servers, "ann");
    Arm(servers, "bob", "A0210");  // a Longshore
    ann.Ask<CreateRoomAck>(CreateRoomReq{.mode = EGameModeType::MODETYPE_TEAM, .name = "war", .maxUsers = 4});
    servers.Ask("bob", EnterRoomReq{"", 1});
    servers.Ask("bob", GameReadyReq{StatusType::Ready});
    EXPECT_TRUE(ann.Ask<GameStartAck>(GameStartReq{}).started);
    servers.Advance(1);
    servers.SendInMatch("bob", EnterReq{});
    servers.Ask("bob", EndDataLoadingReq{});
    servers.Advance(16);
    EXPECT_TRUE(ann.Receive<GameStartNotice>());
    const auto members = servers.FindRoom(1)->state.members;
    if (isShot)
      servers.SendInMatch("bob", FireReq{members[1].id, "Longshore", {{.victim = members[0].id, .damage = 100}}});
    EXPECT_EQ(bool(ann.Receive<EndGameRoundReq>()), isShot);
    ann.Send(EndDataLoadingReq{});
    if (isShot) EXPECT_TRUE(ann.Receive<EndDataLoadingAck>()) << "she waits for the next round";
    else EXPECT_TRUE(ann.Receive<GameStartNotice>()) << "ann can play";
  }
}

// Ann never finishes loading, and Bob shoots her only teammate.
TEST(MatchServer, ARoundEndsWhenATeamOnlyHasLoadingPlayersLeft) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  RawClient ann = InLobby(servers, "ann");
  Arm(servers, "bob", "A0210");  // a Longshore
  ann.Ask<CreateRoomAck>(CreateRoomReq{.mode = EGameModeType::MODETYPE_TEAM, .name = "war", .maxUsers = 4});
  for (const char* name : {"bob", "cid"}) {
    servers.Ask(name, EnterRoomReq{"", 1});
    servers.Ask(name, GameReadyReq{StatusType::Ready});
  }
  EXPECT_TRUE(ann.Ask<GameStartAck>(GameStartReq{}).started);
  servers.Advance(1);
  for (const char* name : {"bob", "cid"}) {
    servers.SendInMatch(name, EnterReq{});
    servers.Ask(name, EndDataLoadingReq{});
  }
  servers.Advance(16);
  // Ann is member 0, bob 1 and cid 2, with cid on ann's side. Cid's death leaves that team with
  // nobody who has loaded, which must end the round even though ann was never hit.
  const auto members = servers.FindRoom(1)->state.members;
  servers.SendInMatch("bob", FireReq{members[1].id, "Longshore", {{.victim = members[2].id, .damage = 100}}});
  EXPECT_TRUE(ann.Receive<EndGameRoundReq>());
}

// Ann is alone against two, one of whom leaves.
TEST(MatchServer, ALeavingEnemyDoesNotEndTheRoundOfALoadingPlayer) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  RawClient ann = InLobby(servers, "ann");
  ann.Ask<CreateRoomAck>(CreateRoomReq{.mode = EGameModeType::MODETYPE_TEAM, .name = "war", .maxUsers = 4});
  // Ann changes her place before the others join, so both end up against her. In the preceding
  // test, which lacks this request, cid became her teammate.
  ann.Ask<UserLocationAck>(UserLocationReq{1});
  for (const char* name : {"bob", "cid"}) {
    servers.Ask(name, EnterRoomReq{"", 1});
    servers.Ask(name, GameReadyReq{StatusType::Ready});
  }
  EXPECT_TRUE(ann.Ask<GameStartAck>(GameStartReq{}).started);
  servers.Advance(1);
  for (const char* name : {"bob", "cid"}) servers.Ask(name, EndDataLoadingReq{});
  servers.Advance(16);
  // This first notice has to be taken out here, or the check at the end could find it instead of
  // the one that ann gets after loading.
  EXPECT_TRUE(ann.Receive<GameStartNotice>());
  servers.Ask("cid", LeaveRoomReq{});
  ann.Send(EndDataLoadingReq{});
  EXPECT_TRUE(ann.Receive<GameStartNotice>()) << "ann can play";
}

TEST(MatchServer, KnowsAPlayersWeaponSetsAndTheSelectedOne) {
  // Weapon sets count from zero, so 1 selects the second one. It is chosen before the room exists
  // and must still be the set with which the veteran respawns.
  constexpr uint8_t second = 1;
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  RawClient veteran = InLobby(servers, "veteran");
  Arm(servers, "bob", "A0210");  // a Longshore
  veteran.Send(ChangeWareTypeReq{second});
  veteran.Ask<CreateRoomAck>(CreateRoomReq{.mode = EGameModeType::MODETYPE_SINGLE, .name = "duel", .maxUsers = 4});
  servers.Ask("bob", EnterRoomReq{"", 1});
  servers.Ask("bob", GameReadyReq{StatusType::Ready});
  veteran.Send(GameStartReq{});
  EXPECT_TRUE(veteran.Receive<WebItemListNotice>()->member.add_type);
  veteran.Send(EndDataLoadingReq{});
  veteran.Ask<CheckBalanceAck>(CheckBalanceReq{});
  servers.SendInMatch("bob", EnterReq{});
  servers.Ask("bob", EndDataLoadingReq{});
  servers.Advance(5);
  const auto members = servers.FindRoom(1)->state.members;
  servers.SendInMatch("bob", FireReq{members[1].id, "Longshore", {{.victim = members[0].id, .damage = 100}}});
  servers.Advance(6);
  const auto back = veteran.Receive<UserReviveNotice>();
  ASSERT_TRUE(back);
  EXPECT_EQ(back->users.at(0).set, second);
}

// Ann stays at her spawn point.
TEST(MatchServer, PlayersWithoutATeamRespawnOutOfSight) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  Arm(servers, "ann", "A0210");  // a Longshore
  BeginDuel(servers);
  const auto room = servers.FindRoom(1)->state;
  const uint16_t ann = room.members.at(0).id, bob = room.members.at(1).id;
  const NavigationGraph navigation(CONTENT_FOLDER, room.map);
  // Spawn points are compared by their nearest nodes in the navigation graph, because Sees works
  // on nodes. Place 0 is where ann stands.
  const int hers = navigation.Nearest(navigation.SpawnPoint(NavigationGraph::Alone, 0));
  std::set<uint8_t> places;
  // Each turn kills bob, waits for his revival and looks up the place that the notice names. The
  // set keeps a place only once, so eight deaths have to give at least six different ones.
  for (int death = 0; death < 8; ++death) {
    servers.SendInMatch("ann", FireReq{ann, "Longshore", {{.victim = bob, .damage = 100}}});
    servers.Advance(6);
    for (const Packet& packet : servers.TakeReceived("bob"))
      if (packet.id == UserReviveNotice::id) {
        const uint8_t place = Unpack<UserReviveNotice>(packet.payload).users.at(0).spawn;
        places.insert(place);
        EXPECT_FALSE(navigation.Sees(hers, navigation.Nearest(navigation.SpawnPoint(NavigationGraph::Alone, place))))
            << int(place);
      }
  }
  EXPECT_GT(places.size(), 5u) << "the spawn points must vary";
}

TEST(MatchServer, LatecomersCannotBeShotBeforeTheyAppear) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  Arm(servers, "bob", "A0210");  // a Longshore
  BeginDuel(servers);
  servers.Ask("cid", EnterRoomReq{"", 1});
  servers.Ask("cid", IntrusionModeReq{});
  const auto members = servers.FindRoom(1)->state.members;
  ASSERT_EQ(members.size(), 3u);
  // Empties bob's inbox first, so that messages about an earlier shot don't count, and returns how
  // many KillInfoAck this shot caused.
  const auto kills = [&](size_t victim) {
    servers.TakeReceivedInMatch("bob");
    servers.Advance(5);
    servers.SendInMatch("bob", FireReq{members[1].id, "Longshore", {{.victim = members[victim].id, .damage = 100}}});
    const auto heard = servers.TakeReceivedInMatch("bob");
    return std::count_if(heard.begin(), heard.end(), [](auto& one) { return one.id == uint16_t(KillInfoAck::id); });
  };
  // Cid has joined but sent neither EnterReq nor EndDataLoadingReq, so the shot must have no
  // effect. The second shot, at ann, proves that bob's rifle does kill and that the zero isn't due
  // to the setup.
  EXPECT_EQ(kills(2), 0);
  EXPECT_EQ(kills(0), 1);
}

TEST(MatchServer, LatecomersBetweenTwoRoundsGetTheScore) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  Arm(servers, "ann", "A0210");  // a Longshore
  BeginDuel(servers, EGameModeType::MODETYPE_TEAM);
  const auto members = servers.FindRoom(1)->state.members;
  // This kill wins the first round for ann's team, so the score is already 1 when cid arrives.
  servers.SendInMatch("ann", FireReq{members[0].id, "Longshore", {{.victim = members[1].id, .damage = 100}}});
  servers.Ask("cid", EnterRoomReq{"", 1});
  servers.Ask("cid", IntrusionModeReq{});
  servers.SendInMatch("cid", EnterReq{});
  servers.Ask("cid", EndDataLoadingReq{});
  servers.Advance(8);
  servers.SendInMatch("cid", PlayLatencyReq{});  // clients send it every second
  int red = 0;
  // An AllAroundAck can carry other facts, for which get_if gives null. If none brings the scores,
  // red stays 0 and the test fails.
  for (const Packet& packet : servers.TakeReceivedInMatch("cid"))
    if (packet.id == uint16_t(AllAroundAck::id))
      if (const auto fact = Unpack<AllAroundAck>(packet.payload).fact;
          const auto* scores = std::get_if<AllAround::TeamWinDataForNewUser>(&fact))
        red = scores->red;
  EXPECT_EQ(red, 1);
}

// Clients respect the spawn protection, but bots shoot at once.
TEST(MatchServer, RespawnedPlayersAreProtectedInMatchesForPoints) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  Arm(servers, "ann", "A0210");  // a Longshore
  BeginDuel(servers, EGameModeType::MODETYPE_TEAMSLAYER);
  const auto members = servers.FindRoom(1)->state.members;
  const auto kills = [&] {
    servers.TakeReceivedInMatch("ann");
    servers.SendInMatch("ann", FireReq{members[0].id, "Longshore", {{.victim = members[1].id, .damage = 100}}});
    const auto heard = servers.TakeReceivedInMatch("ann");
    return std::any_of(heard.begin(), heard.end(), [](auto& one) { return one.id == uint16_t(KillInfoAck::id); });
  };
  // The first shot kills. After an advance of 7 bob is back but still protected, and after 2 more,
  // 9 in all, the protection is over.
  EXPECT_TRUE(kills());
  servers.Advance(7);
  EXPECT_FALSE(kills());
  servers.Advance(2);
  EXPECT_TRUE(kills());
}
