#include "duel.h"

#include "engine/input/mouse.h"
#include "game/common/data/user_info.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/controls/input_manager.h"
#include "game/match/flow/in_game_receive.h"
#include "game/match/flow/ingame.h"
#include "game/match/flow/leaving.h"
#include "game/match/flow/network_ingame.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/inventory.h"
#include "messages/match_rounds.h"
#include "messages/match_start.h"
#include "messages/rooms.h"
#include "servers/rooms/room.h"

using enum EGameModeType;

// Bob joins a match in progress.
TEST_F(Duel, AnotherPlayerJoinsLate) {
  for (const char* mode : {"", "press modes[1]\n"}) {
    SCOPED_TRACE(mode);
    Begin(mode);
    game.Do("key control down\nwait 300");
    Object* ceiling = World::Make("ceiling");
    ceiling->SetPosition(Character::MyPlayer->object().Position() + glm::vec3(0, 1.6f, 0));
    ceiling->SetLayer(int(Layer::Ground));
    ceiling->Add<BoxCollider>()->size = {2, .1f, 2};
    game.Do("wait 10");
    game.servers.TakeReceivedInMatch("ann");
    game.servers.Ask("bob", EnterRoomReq{"", UserInfo::Room().room_id});
    game.servers.Ask("bob", IntrusionModeReq{});
    game.servers.SendInMatch("bob", EnterReq{});
    game.servers.Ask("bob", EndDataLoadingReq{});
    game.Do("wait 10");
    uint16_t bob = 0;
    for (auto& [id, member] : UserInfo::Room().room_userdata)
      if (member.nickname == "bob") bob = id;
    const bool rounds = *mode;
    EXPECT_EQ(bool(Character::Find(bob)), !rounds) << "bob waits for the next round";
    bool isSent = false;
    for (const Packet& packet : game.servers.TakeReceivedInMatch("bob"))
      if (packet.id == uint16_t(AllAroundAck::id))
        isSent = isSent || Unpack<AllAroundAck>(packet.payload).fact.index() == 1;
    EXPECT_TRUE(isSent) << "the captain must send the current state";
    const std::vector<Packet> relayed = game.servers.TakeReceivedInMatch("ann");
    EXPECT_TRUE(std::any_of(relayed.begin(), relayed.end(), [](const Packet& packet) {
      return packet.id == uint16_t(SitWalkAck::id) && Unpack<SitWalkAck>(packet.payload).sit;
    })) << "bob can't know yet that the player is crouching, here without room to stand";
    World::Destroy(ceiling);
    game.Do("key control up\nwait 30");
    Kill();
    game.Do("wait 330");
    EXPECT_TRUE(Character::Find(bob));
    for (const char* name : {"ann", "bob"}) game.servers.Ask(name, LeaveRoomReq{});
    game.Do("wait 5");
    EXPECT_FALSE(Character::Find(bob));
    LeaveMatch();
    game.Do("expect Lobby_MainUI 20\nwait 10");
  }
}

TEST_F(Duel, ALatecomerCanReplaceTheOnlyOpponent) {
  Begin("press modes[1]\n");
  game.servers.Ask("bob", EnterRoomReq{"", 1});
  game.servers.Ask("bob", UserLocationReq{3});  // in ann's team
  game.servers.Ask("bob", IntrusionModeReq{});
  game.servers.Ask("ann", LeaveRoomReq{});
  game.Do("wait 400");
  EXPECT_TRUE(InGameSend::ReadyToSend) << "the next round has begun while bob is still loading";
  game.servers.SendInMatch("bob", EnterReq{});
  game.servers.Ask("bob", EndDataLoadingReq{});
  game.Do("wait 400");
  EXPECT_TRUE(Character::Find(game.servers.FindRoom(1)->state.members.at(1).id)) << "bob must not wait for minutes";
}

static bool IsMarkedDead(const Character& who) {  // on the scoreboard
  const auto& rows = InGameUI::instance->scoreUI->rows->scoreItems;
  return std::any_of(rows.begin(), rows.end(),
                     [&](auto& row) { return row->user == &who && row->deadObj->IsActive(); });
}
// Now the player is the one who joins late.
TEST_F(Duel, ThePlayerJoinsLate) {
  for (EGameModeType mode : {MODETYPE_SINGLE, MODETYPE_TEAM}) {
    SCOPED_TRACE(int(mode));
    const uint16_t bob = BeginWithBob(mode);
    game.servers.SendInMatch("ann", WeaponTypeReq{ann, int(Inventory::TypeValue::B)});
    Hit(bob, 40);
    game.servers.SendInMatch("ann", AllAroundReq{AllAround::PickUp{ann, bob, "Gull"}});
    game.servers.Ask("cid", EnterRoomReq{"", 1});  // and stays in the room
    JoinLate();
    game.Do("wait 10");
    EXPECT_EQ(IsMarkedDead(Me()), mode == MODETYPE_TEAM);
    game.Do("wait 20");
    FindAnn();
    EXPECT_EQ(PoolingManager::Character.GetList().size(), 3) << "only those who play";
    EXPECT_EQ(InputBlock::All, mode == MODETYPE_TEAM) << "in modes with rounds, latecomers wait for the next one";
    EXPECT_TRUE(Mouse::IsLocked()) << "and can look around meanwhile";
    EXPECT_EQ(Me().Status.IsDeath(), mode == MODETYPE_TEAM);
    EXPECT_EQ(InGameUI::instance->missionUI->ResultMessage->IsShown(), mode == MODETYPE_TEAM) << "and are told so";
    EXPECT_EQ(InGameUI::instance->weaponInfoUI->weaponSetObj->IsActive(), mode == MODETYPE_TEAM)
        << "and can choose their weapons for it";
    game.Do("wait 60");
    EXPECT_EQ(Character::Find(bob)->Status.Current.HP, 60) << "including damage from before joining";
    EXPECT_EQ(Ann()->Inven->CurrentType(), int(Inventory::TypeValue::B))
        << "otherwise her shots would be neither seen nor heard";
    EXPECT_EQ(Ann()->Inven->CurrentWeapon->OriginName, "Gull") << "she has picked it up";
    if (mode == MODETYPE_TEAM) {
      Hit(bob, 100);
      game.Do("wait 330");
      EXPECT_FALSE(InputBlock::All);
      EXPECT_TRUE(Me().Status.IsAlive());
      game.servers.SendInMatch("ann", AllAroundReq{AllAround::UserDataForNewUser{Me().Id, 200, {{.user = bob}}}});
      game.Do("wait 5");
      EXPECT_TRUE(Character::Find(bob)->Status.IsAlive()) << "he was dead before this round";
    }
    Hit(Me().Id, 40);
    EXPECT_EQ(Me().Status.Current.HP, 60);
    LeaveMatch();
    game.Do("expect Lobby_MainUI 20\nwait 10");
    for (const char* name : {"ann", "bob", "cid"}) game.servers.Ask(name, LeaveRoomReq{});
  }
}

TEST_F(Duel, LatecomersSeeEachOtherOnceBothPlay) {
  const auto load = [this] {
    game.servers.SendInMatch("cid", EnterReq{});
    game.servers.Ask("cid", EndDataLoadingReq{});
  };
  const auto count = [] { return PoolingManager::Character.GetList().size(); };
  for (const bool cidIsFirst : {false, true}) {
    SCOPED_TRACE(cidIsFirst);
    const uint16_t bob = BeginWithBob(MODETYPE_TEAM);
    game.servers.Ask("cid", EnterRoomReq{"", 1});
    game.servers.Ask("cid", IntrusionModeReq{});
    if (cidIsFirst) load();
    JoinLate();
    if (!cidIsFirst) load();
    game.Do("wait 70");
    EXPECT_EQ(count(), 3) << "cid waits for the next round";
    Hit(bob, 100);
    game.Do("wait 330");
    EXPECT_EQ(count(), 4);
    LeaveMatch();
    game.Do("expect Lobby_MainUI 20\nwait 10");
    for (const char* name : {"ann", "bob", "cid"}) game.servers.Ask(name, LeaveRoomReq{});
  }
}

// The local servers repeat the state during the next round. Others may not.
TEST_F(Duel, LatecomersLearnTheStateFromTheCaptain) {
  const uint16_t bob = BeginWithBob(MODETYPE_TEAM);
  BeginToJoin();
  ASSERT_TRUE(game.Until([] { return bool(Character::MyPlayer); }));
  Hit(bob, 100);
  ASSERT_TRUE(game.Until([] { return InGameSend::ReadyToSend; })) << "between the rounds";
  const std::vector<AllAround::UserData> players = {{.user = ann, .hp = 30}, {.user = bob, .deaths = 1}};
  Network_Ingame::ReceiveInGameServer(Pack(AllAroundAck{{AllAround::UserDataForNewUser{Me().Id, 200, players}}}));
  Network_Ingame::ReceiveInGameServer(Pack(AllAroundAck{{AllAround::TeamWinDataForNewUser{Me().Id, 0, 1}}}));
  EXPECT_EQ(Ann()->Status.Current.HP, 30);
  ASSERT_TRUE(game.Until([] { return Me().Status.IsAlive(); }));
  EXPECT_EQ(Ingame::instance->CurrentRound, 2);
}

TEST_F(Duel, ARoundThatStartsDuringLoadingDoesNotLetThePlayerAct) {
  BeginWithBob(MODETYPE_TEAM);
  BeginToJoin();
  ASSERT_TRUE(game.Until([] { return bool(Character::MyPlayer); }));
  InGameReceive::GameRoundStartEvent();
  EXPECT_TRUE(InputBlock::All);
}

TEST_F(Duel, ALatecomerFightsEvenIfTheRespawnArrivesBeforeTheReplyToTheEntry) {
  BeginWithBob(MODETYPE_TEAM);
  BeginToJoin();
  ASSERT_TRUE(game.Until([] { return bool(Character::MyPlayer); }));
  InGameReceive::RandomSpawn({{{.user = Me().Id}}});
  ASSERT_TRUE(game.Until([] { return Ingame::instance->entry.HasBegun(); }));
  EXPECT_TRUE(HasBegun() && Me().Status.IsAlive());
}

TEST_F(Duel, TheScoreIsKnownAfterALostConnectionWhileJoiningLate) {
  Hit(BeginWithBob(MODETYPE_SINGLE), 100);
  JoinLate();
  LoseConnectionFor(300);
  game.Do("wait 240");
  EXPECT_EQ(Ann()->PlayData.KillCount, 1);
}

TEST_F(Duel, KillsCountOnceIfTheGameServerIsLateWhileJoiningLate) {
  const uint16_t bob = BeginWithBob(MODETYPE_SINGLE);
  JoinLate();
  for (const char* server : {"match", "game"}) game.servers.Break(std::string(server) + ":dead");
  Hit(bob, 100);
  game.Do("wait 60");
  game.EndFault("match");
  game.Do("wait 180");
  game.EndFault("game");
  game.Do("wait 60");
  EXPECT_EQ(Character::Find(bob)->PlayData.DeadCount, 1);
  EXPECT_EQ(Ann()->PlayData.KillCount, 1);
}
