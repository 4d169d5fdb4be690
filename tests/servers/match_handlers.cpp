/*
 * Tests which claims of the clients the match server believes, and how rounds end. Clients report
 * their own moves, shots and mission steps, and the server passes on what it accepts. A Duel puts
 * three players into a running match; the tests then send claims as one of them and mostly read
 * what bob receives. Time only matters as far as Advance moves it, and many rules depend on it, so
 * the order of claims and advances is part of each test.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <random>

#include "duel.h"
#include "messages/catalogue.h"
#include "messages/match_rounds.h"
#include "messages/match_start.h"
#include "messages/rooms.h"
#include "servers/match/navigation_graph.h"
#include "servers/rooms/room.h"
#include "sign_in.h"
#include "tests/arms.h"

using namespace servers;

namespace {

// The maps used here: on the first one the mission is a bomb, on the second it is loot to carry
// away.
constexpr uint8_t repair = 57, nervegas = 18;

// A match of Ann and Cid (red) against Bob (blue).
struct Duel {
  // Ann creates the room and the others follow one by one, so the members are ann, bob and cid in
  // this order, and ann is the captain. Everybody has to enter the match and finish loading before
  // play can begin.
  explicit Duel(uint8_t map) : goals(CONTENT_FOLDER, map) {
    for (const char* name : {"ann", "bob"}) Arm(servers, name, "A0210");  // a Longshore
    servers.Ask("ann", CreateRoomReq{.mode = EGameModeType::MODETYPE_TEAM, .name = "war", .maxUsers = 8});
    servers.Ask("ann", ChangeGameMapReq{map});
    servers.Ask("bob", EnterRoomReq{"", 1});
    servers.Ask("bob", GameReadyReq{StatusType::Ready});
    servers.Ask("cid", EnterRoomReq{"", 1});
    servers.Ask("cid", GameReadyReq{StatusType::Ready});
    servers.Ask("ann", GameStartReq{});
    const Room room = *servers.FindRoom(1);
    ann = room.state.members.at(0).id;
    bob = room.state.members.at(1).id;
    cid = room.state.members.at(2).id;
    for (const char* name : {"ann", "bob", "cid"}) {
      servers.SendInMatch(name, EnterReq{});
      servers.Ask(name, EndDataLoadingReq{});
    }
    servers.Advance(11);
    servers.TakeReceivedInMatch("bob");
  }
  // A request counts as accepted if bob receives its acknowledgement, whose id is the request's id
  // plus 100. Older messages are dropped first, so that an earlier acknowledgement doesn't count.
  // This also takes bob's messages away: a test that wants to read them has to do so before
  // calling this.
  template <class Request>
  bool IsAccepted(const std::string& by, const Request& request) {
    servers.TakeReceivedInMatch("bob");
    servers.SendInMatch(by, request);
    for (const Packet& packet : servers.TakeReceivedInMatch("bob"))
      if (packet.id == uint16_t(Request::id) + 100) return true;
    return false;
  }
  // The goal must exist on the map. The ten seconds also count for the round and for a planted
  // bomb.
  void GoTo(const std::string& who, uint16_t user, NavigationGraph::Goal::Kind kind, int index) {
    servers.Advance(10);  // enough time to get there
    EXPECT_TRUE(IsAccepted(who, MoveReq{user, goals.FindGoal(kind, index)->at}));
  }
  // Takes bob's messages from the game server, not from the match, so each call only covers the
  // time since the last one.
  eTEAMFLAG WinnerOfTheRound() {  // INDIVIDUAL while the round goes on
    for (const Packet& packet : servers.TakeReceived("bob"))
      if (packet.id == uint16_t(EndGameRoundReq::id)) return Unpack<EndGameRoundReq>(packet.payload).winner;
    return eTEAMFLAG::INDIVIDUAL;
  }
  bool IsFactAccepted(const std::string& by, const AllAround::Fact& fact) { return IsAccepted(by, AllAroundReq{fact}); }

  Servers servers{Options::ForTests(CONTENT_FOLDER)};
  NavigationGraph goals;
  uint16_t ann = 0, bob = 0, cid = 0;
};

}  // namespace

TEST(MatchClaims, OnlyCountForTheSender) {
  Duel duel(repair);
  const uint16_t ann = duel.ann, bob = duel.bob;
  EXPECT_TRUE(duel.IsAccepted("ann", MoveReq{ann, {1, 2, 3}}));
  EXPECT_FALSE(duel.IsAccepted("ann", MoveReq{bob, {1, 2, 3}}));
  // Comparisons with NaN are false, so a check that only asks whether a move is too far would let
  // it through.
  EXPECT_FALSE(duel.IsAccepted("ann", MoveReq{ann, {1, std::nanf(""), 3}}));
  EXPECT_FALSE(duel.IsAccepted("ann", FireReq{bob, "Longshore", {{.victim = bob, .damage = 10}}}));
  EXPECT_FALSE(duel.IsFactAccepted("ann", AllAround::RandomSpawn{{{ann, 0, 0}}}));
  // Only the damage that the server has counted may kill, not a report that somebody else died.
  EXPECT_FALSE(duel.IsFactAccepted("ann", AllAround::Death{bob, false, ann}));
  EXPECT_FALSE(duel.IsFactAccepted("ann", AllAround::EscapeDataResult{true})) << "this map has no boat";
  EXPECT_FALSE(duel.IsFactAccepted("bob", AllAround::TeamWinDataForNewUser{ann, 9, 0}))
      << "only the captain may send it";
  EXPECT_FALSE(duel.IsFactAccepted("ann", AllAround::TeamWinDataForNewUser{bob, 0, 0})) << "bob didn't join late";

  // 100 points are all of bob's health, so this hit kills him and his own shot has to be refused.
  EXPECT_TRUE(duel.IsAccepted("ann", FireReq{ann, "Longshore", {{.victim = bob, .damage = 100}}}));
  EXPECT_FALSE(duel.IsAccepted("bob", FireReq{bob, "Longshore", {{.victim = ann, .damage = 100}}})) << "bob is dead";
}

TEST(MatchClaims, OfTheBombMustFitTeamPlaceAndTime) {
  Duel duel(repair);
  const uint16_t ann = duel.ann, bob = duel.bob;
  // Bob is blue, and only red plants the bomb. Place 7 doesn't exist on this map.
  EXPECT_FALSE(duel.IsAccepted("bob", MissionObjInstallReq{bob, 1}));
  EXPECT_FALSE(duel.IsAccepted("ann", MissionObjInstallReq{ann, 7}));
  EXPECT_FALSE(duel.IsAccepted("ann", MissionObjInstallReq{ann, 1})) << "ann is too far away";
  duel.GoTo("ann", ann, NavigationGraph::Goal::Bomb, 1);
  EXPECT_TRUE(duel.IsAccepted("ann", MissionObjInstallReq{ann, 1}));
  EXPECT_FALSE(duel.IsAccepted("ann", MissionObjInstallReq{ann, 2})) << "there is only one bomb";
  EXPECT_FALSE(duel.IsAccepted("ann", MissionObjExplosionReq{})) << "the timer has only just started";
  // Ann's own team has planted the bomb, so it isn't hers to dismantle.
  EXPECT_FALSE(duel.IsAccepted("ann", MissionObjDismantlingReq{ann}));
  duel.servers.Advance(45);
  EXPECT_TRUE(duel.IsAccepted("ann", MissionObjExplosionReq{}));
}

TEST(MatchClaims, OfTheLootMustComeFromItsCarrier) {
  Duel duel(nervegas);
  const uint16_t ann = duel.ann, bob = duel.bob;
  EXPECT_FALSE(duel.IsFactAccepted("bob", AllAround::PlunderDataRun{true, bob}));
  EXPECT_FALSE(duel.IsFactAccepted("ann", AllAround::PlunderDataResult{true})) << "ann doesn't carry it";
  EXPECT_FALSE(duel.IsFactAccepted("ann", AllAround::PlunderDataRun{true, ann})) << "ann is too far away";
  duel.GoTo("ann", ann, NavigationGraph::Goal::Loot, 1);
  EXPECT_TRUE(duel.IsFactAccepted("ann", AllAround::PlunderDataRun{true, ann}));
  // Bob isn't the carrier, so he can't drop the loot, least of all somewhere else.
  EXPECT_FALSE(duel.IsFactAccepted("bob", AllAround::PlunderDataRun{false, 0, {9, 9, 9}}));
  // Ann drops it where she stands, which leaves it within reach to be picked up again.
  EXPECT_TRUE(duel.IsFactAccepted(
      "ann", AllAround::PlunderDataRun{false, 0, duel.goals.FindGoal(NavigationGraph::Goal::Loot, 1)->at}));
  EXPECT_TRUE(duel.IsFactAccepted("ann", AllAround::PlunderDataRun{true, ann}));
  // Ann leaves while carrying the loot, which must not vanish with her: cid finds it at the same
  // place. The second loot goal is the base where it has to be taken.
  duel.servers.SendInMatch("ann", ExitDuringPlayReq{ann});
  duel.GoTo("cid", duel.cid, NavigationGraph::Goal::Loot, 1);
  EXPECT_TRUE(duel.IsFactAccepted("cid", AllAround::PlunderDataRun{true, duel.cid})) << "the carrier has left";
  EXPECT_FALSE(duel.IsFactAccepted("cid", AllAround::PlunderDataResult{true})) << "not at the base yet";
  duel.GoTo("cid", duel.cid, NavigationGraph::Goal::Loot, 2);
  EXPECT_TRUE(duel.IsFactAccepted("cid", AllAround::PlunderDataResult{true}));
}

// Red has more players, but also has to complete the mission.
TEST(MatchRounds, EndWhenTimeIsUpUnlessABombIsPlanted) {
  Duel duel(repair);
  // The round is still on after 190 seconds and over after 210. Nobody completed the mission, so
  // blue wins.
  duel.servers.Advance(190);
  EXPECT_EQ(duel.WinnerOfTheRound(), eTEAMFLAG::INDIVIDUAL);
  duel.servers.Advance(20);
  EXPECT_EQ(duel.WinnerOfTheRound(), eTEAMFLAG::BLUETEAM);
  // With the ten seconds of GoTo the bomb is planted about 195 seconds later, shortly before the
  // time is up.
  duel.servers.Advance(185);
  duel.GoTo("ann", duel.ann, NavigationGraph::Goal::Bomb, 1);
  EXPECT_TRUE(duel.IsAccepted("ann", MissionObjInstallReq{duel.ann, 1}));
  // The normal time has passed by now, but the bomb keeps the round going. Ten seconds later it
  // has exploded, without a claim from any client, and red wins.
  duel.servers.Advance(40);
  EXPECT_EQ(duel.WinnerOfTheRound(), eTEAMFLAG::INDIVIDUAL);
  duel.servers.Advance(10);
  EXPECT_EQ(duel.WinnerOfTheRound(), eTEAMFLAG::REDTEAM);
}

TEST(MatchRounds, AreWonByBlueIfAllDieAtOnce) {
  Duel duel(repair);
  const std::vector<uint16_t> all = {duel.ann, duel.bob, duel.cid};
  // Brings all three to one place, so that a single grenade reaches them.
  for (auto& [name, user] : {std::pair("ann", duel.ann), {"bob", duel.bob}, {"cid", duel.cid}})
    duel.IsAccepted(name, MoveReq{user, {0, 0, 0}});
  // Thrown straight up, so it comes down among them. The explosion below only counts after a throw
  // and a burnt fuse.
  duel.servers.SendInMatch("ann",
                           ThrowGrenadeReq{duel.ann, GrenadeType::Bomb, {0, 1.5f, 0}, {0, 1, 0}, "Frag Grenade", 100});
  duel.servers.Advance(3);
  duel.servers.SendInMatch("ann", BombReq{.user = duel.ann, .victims = all, .damage = {100, 100, 100}});
  EXPECT_EQ(duel.WinnerOfTheRound(), eTEAMFLAG::BLUETEAM);
}

TEST(MatchClaims, OfDamageAreLimitedByTheWeapon) {
  Duel duel(repair);
  const uint16_t ann = duel.ann, bob = duel.bob;
  // Returns -1 if no acknowledgement came, which means that the whole shot was refused and not
  // just its damage.
  auto shoot = [&](const char* weapon, int damage) {  // bob's remaining health
    duel.servers.TakeReceivedInMatch("bob");
    duel.servers.SendInMatch("ann", FireReq{ann, weapon, {{.victim = bob, .damage = damage}}});
    for (const Packet& packet : duel.servers.TakeReceivedInMatch("bob"))
      if (packet.id == static_cast<uint16_t>(FireAck::id)) return Unpack<FireAck>(packet.payload).hits.at(0).healthLeft;
    return -1;
  };
  EXPECT_EQ(shoot("Homemade gun", 50), -1);
  EXPECT_EQ(shoot("Old Breaker", 20), 80);
  // Of the claimed 1000 points only 60 count, the most this weapon does: 80 - 60 = 20.
  EXPECT_EQ(shoot("Old Breaker", 1000), 20);
  // The shot itself is passed on, but the hit takes no health.
  EXPECT_EQ(shoot("Shiv", 190), 20) << "bob is out of reach";
  const ShotHit pellet{.victim = bob, .damage = 1};
  EXPECT_FALSE(duel.IsAccepted("ann", FireReq{ann, "Old Breaker", {pellet, pellet}})) << "one bullet per shot";
}

TEST(MatchClaims, OfExplosionsNeedAThrownGrenade) {
  Duel duel(repair);
  duel.IsAccepted("ann", MoveReq{duel.ann, {0, 0, 0}});
  duel.IsAccepted("bob", MoveReq{duel.bob, {0, 0, 0}});
  const auto toss = [&](GrenadeType type) {
    duel.servers.SendInMatch("ann", ThrowGrenadeReq{duel.ann, type, {0, 1.5f, 0}, {17, 0, 0}, "Frag Grenade", 100});
  };
  // An explosion that doesn't count is still acknowledged, with bob's health unchanged, so these
  // checks expect 100 or 90 and not -1.
  const auto healthAfter = [&](glm::vec3 at) {  // bob's remaining health
    duel.servers.TakeReceivedInMatch("bob");
    duel.servers.SendInMatch("ann", BombReq{.user = duel.ann, .victims = {duel.bob}, .damage = {10}, .at = at});
    for (const Packet& packet : duel.servers.TakeReceivedInMatch("bob"))
      if (packet.id == uint16_t(BombAck::id)) return Unpack<BombAck>(packet.payload).healthLeft.at(0);
    return -1;
  };
  EXPECT_EQ(healthAfter({5, 0, 0}), 100) << "no grenade was thrown";
  // The smoke grenade goes first, so that the server has to tell the two apart: only one of them
  // may do damage.
  toss(GrenadeType::Smoke);
  toss(GrenadeType::Bomb);
  EXPECT_EQ(healthAfter({5, 0, 0}), 100) << "the fuse is still burning";
  duel.servers.Advance(3);
  EXPECT_EQ(healthAfter({5, 0, 0}), 90);
  EXPECT_EQ(healthAfter({5, 0, 0}), 90) << "that was the smoke grenade";
  for (int i = 0; i < 3; ++i) toss(GrenadeType::Bomb);
  duel.servers.Advance(3);
  EXPECT_EQ(healthAfter({15, 0, 0}), 90) << "too far away";
  EXPECT_EQ(healthAfter({5, 0, 0}), 90) << "more grenades than one can carry";
}

// An honest client on a bad connection is never refused, even if nothing arrives for a second, and then everything at
// once.
TEST(MatchClaims, OfMovesAndShotsAreLimitedByTime) {
  Duel duel(repair);
  const uint16_t ann = duel.ann;
  glm::vec3 at{-25, 0, 1};
  const FireReq shot{ann, "Old Breaker", {ShotHit{}}};  // fires eight times a second
  duel.IsAccepted("ann", MoveReq{ann, at});
  for (int second = 0; second < 10; second++) {
    duel.servers.Advance(1);
    // Ann runs back and forth between x = -25 and -17. Each second brings ten moves of 0.8 and
    // eight shots, all at once after the time has passed, as they would after a gap in the
    // connection.
    const float way = second % 2 ? -.8f : .8f;
    for (int i = 0; i < 10; i++) EXPECT_TRUE(duel.IsAccepted("ann", MoveReq{ann, at += glm::vec3(way, 0, 0)}));
    for (int i = 0; i < 8; i++) EXPECT_TRUE(duel.IsAccepted("ann", shot));
  }
  // A refused move must not change the position the server knows, so the old place is still
  // accepted afterwards.
  EXPECT_FALSE(duel.IsAccepted("ann", MoveReq{ann, at + glm::vec3(50, 0, 0)}));
  EXPECT_TRUE(duel.IsAccepted("ann", MoveReq{ann, at}));
  int accepted = 0;
  // No time passes between these shots, so only a small reserve of them may get through, about
  // what one second allows.
  for (int i = 0; i < 200; i++) accepted += duel.IsAccepted("ann", shot);
  EXPECT_LT(accepted, 10);
  duel.servers.Advance(1);
  EXPECT_TRUE(duel.IsAccepted("ann", shot)) << "accepted again after a while";
}

TEST(MatchClaims, OfPositionsMustBeOnTheMap) {
  Duel duel(repair);
  const auto isAccepted = [&](glm::vec3 at) {
    // Enough time for any of these moves, so that only the place decides.
    duel.servers.Advance(3);
    return duel.IsAccepted("ann", MoveReq{duel.ann, at});
  };
  EXPECT_TRUE(isAccepted({0, 0, 12}));
  EXPECT_TRUE(isAccepted({0, 4, 12})) << "on top of something";
  EXPECT_FALSE(isAccepted({0, 10, 12})) << "in the sky";
  EXPECT_FALSE(isAccepted({0, -10, 12})) << "in the ground";
  EXPECT_FALSE(isAccepted({0, 0, 45})) << "outside";
}

TEST(MatchClaims, OfPoisonAreLimitedByTime) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  BeginDuel(servers, EGameModeType::MODETYPE_EVENT);
  const std::vector<XQ_GAMEROOM_USERINFO> members = servers.FindRoom(1)->state.members;
  const DamageReq poison{members.at(0).id, members.at(1).id, 3, "SHEEP M67_Grenade"};
  const auto healthAfter = [&] {  // bob's remaining health
    servers.TakeReceivedInMatch("bob");
    // Sent at once, 21 claims of 3 points count: 100 - 63 = 37. The short wait below allows two
    // more, which leaves 31.
    for (int i = 0; i < 1000; ++i) servers.SendInMatch("ann", poison);
    // Stays at 100 if no damage is reported; otherwise the last report counts.
    int health = 100;
    for (const Packet& packet : servers.TakeReceivedInMatch("bob"))
      if (packet.id == uint16_t(DamageAck::id)) health = Unpack<DamageAck>(packet.payload).healthLeft;
    return health;
  };
  EXPECT_EQ(healthAfter(), 37);
  servers.Advance(.11);
  EXPECT_EQ(healthAfter(), 31);
}

// Whatever three clients send, the match goes on, in every mode and phase.
TEST(MatchClaims, CannotBreakTheMatch) {
  // The seed comes from GoogleTest, so a sequence that fails can be repeated.
  std::minstd_rand random(static_cast<unsigned>(1 + testing::UnitTest::GetInstance()->random_seed()));
  std::vector<uint16_t> ids = KnownMessages(Server::Match);
  // Players who leave would end the match early and the rest of the messages would test nothing.
  std::erase(ids, static_cast<uint16_t>(ExitDuringPlayReq::id));
  for (uint8_t map : {repair, nervegas}) {
    Duel duel(map);
    for (int i = 0; i < 30000; i++) {
      Packet packet{ids[random() % ids.size()], std::vector<uint8_t>(random() % 100)};
      // Three bytes in four are below 5, so that they often hit valid users, flags and small
      // counts. The others can be anything.
      for (uint8_t& byte : packet.payload) byte = static_cast<uint8_t>(random() % 4 ? random() % 5 : random());
      // One packet in four keeps its random bytes, whatever its message should look like.
      if (random() % 4) packet.payload = Rewrite(packet, Server::Match);
      duel.servers.SendInMatch(std::array{"ann", "bob", "cid"}[random() % 3], packet);
      // Adds up to 90 seconds for each map, so messages arrive at different times of the match.
      if (i % 100 == 0) duel.servers.Advance(.3);
    }
    // Bob still gets messages, and below ann can still leave the room: neither the match nor the
    // game server has stopped working.
    EXPECT_FALSE(duel.servers.TakeReceivedInMatch("bob").empty());
    duel.servers.Ask("ann", LeaveRoomReq{});
    duel.servers.Advance(1);
    EXPECT_EQ(duel.servers.FindRoom(1)->state.members.size(), 2u);
  }
}

// The datagram may have been lost, and the player may do nothing else for a while.
TEST(MatchServer, RepeatsCrouching) {
  Duel duel(repair);
  EXPECT_TRUE(duel.IsAccepted("ann", SitWalkReq{duel.ann, true, false}));
  duel.servers.Advance(1.5);
  // IsAccepted has already taken the first notice, so only repetitions are counted here.
  int notices = 0;
  for (const Packet& packet : duel.servers.TakeReceivedInMatch("bob"))
    if (packet.id == uint16_t(SitWalkAck::id)) notices += Unpack<SitWalkAck>(packet.payload).sit;
  EXPECT_GE(notices, 1);
}

// Otherwise players would run on with too much health, and die unexpectedly.
TEST(MatchServer, RepeatsDamageToRunningPlayers) {
  Duel duel(repair);
  const glm::vec3 at = duel.goals.SpawnPoint(NavigationGraph::Blue, 0);
  EXPECT_TRUE(duel.IsAccepted("ann", FireReq{duel.ann, "Longshore", {{.victim = duel.bob, .damage = 10}}}));
  int notices = 0;
  for (int step = 0; step < 30; ++step) {
    // Bob stays at his spawn point but reports a direction, which makes him a running player
    // without leaving the place.
    duel.servers.SendInMatch("bob", MoveReq{.user = duel.bob, .position = at, .directionZ = 1});
    duel.servers.Advance(.1);
    for (const Packet& packet : duel.servers.TakeReceivedInMatch("bob"))
      if (packet.id == uint16_t(DamageAck::id)) notices += Unpack<DamageAck>(packet.payload).healthLeft == 90;
  }
  EXPECT_GE(notices, 2);
}

TEST(MatchClaims, OfShotsNeedAnOwnedWeapon) {
  Duel duel(repair);
  const uint16_t ann = duel.ann, bob = duel.bob;
  const FireReq shot{ann, "Marksman Heron", {{.victim = bob, .damage = 10}}};
  EXPECT_FALSE(duel.IsAccepted("ann", shot));
  EXPECT_FALSE(duel.IsFactAccepted("ann", AllAround::PickUp{ann, bob, "Marksman Heron"})) << "nobody had that weapon";
  // The refused pick-up must not have given ann the weapon.
  EXPECT_FALSE(duel.IsAccepted("ann", shot));
  EXPECT_TRUE(duel.IsFactAccepted("ann", AllAround::PickUp{ann, bob, "Old Breaker"}));
}
