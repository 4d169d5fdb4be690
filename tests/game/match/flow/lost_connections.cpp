#include "duel.h"

#include "engine/app/console.h"
#include "game/common/data/language.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/ui/message_boxes.h"
#include "game/common/ui/ui_manager.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/flow/leaving.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/inventory.h"
#include "messages/match_rounds.h"
#include "messages/rooms.h"
#include "servers/rooms/room.h"

struct ResultUI;

namespace {
struct Outage {
  int frame, seconds;
};

// The connection is lost for a while.
struct DuelWithALostConnection : Duel, testing::WithParamInterface<Outage> {
  void Pass(int frames) {
    for (; frames > 0; --frames, ++now) {
      for (const char* server : {"match", "game"}) {
        if (now == GetParam().frame) game.servers.Break(std::string(server) + ":dead");
        if (now == GetParam().frame + GetParam().seconds * 60) game.EndFault(server);
      }
      game.Do("wait 1");
    }
  }
  template <class Condition>
  bool PassUntil(Condition condition) {
    constexpr int longest = 100 * 60;
    for (int frames = 0; frames < longest && !condition(); ++frames) Pass(1);
    return condition();
  }
  // As counted by the servers.
  int DeathsOf(uint16_t user) {
    for (const Packet& packet : game.servers.TakeReceived("ann"))
      if (packet.id == XQ_USER_DEAD_NOTICE) ++deaths[Unpack<UserDeadNotice>(packet.payload).dead];
    return deaths[user];
  }

  std::map<uint16_t, int> deaths;
  int now = 1;  // frames since the start
};

TEST_P(DuelWithALostConnection, EndsCorrectly) {
  const int money = UserInfo::User().salary;
  StartMatch();
  ASSERT_TRUE(PassUntil([this] {
    game.servers.SendInMatch("ann", EnterReq{});
    return HasBegun();
  })) << game.Message();
  FindAnn();
  const uint16_t me = Me().Id;
  for (int kills = 1; kills <= 2; ++kills) {
    ASSERT_TRUE(PassUntil([&] {
      const glm::vec3 at = Me().object().Position();
      game.servers.SendInMatch("ann", MoveReq{ann, at + Me().object().Forward()});
      InGameSend::Fire({{.victim = ann, .damage = 100, .point = at, .hitBox = "Body"}}, "Longshore");
      Pass(20);
      return DeathsOf(ann) == kills;
    }));
    Pass(310);
  }
  ASSERT_TRUE(PassUntil([&] {
    game.servers.SendInMatch("ann", FireReq{ann, "Longshore", {{.victim = me, .damage = 100}}});
    Pass(20);
    return DeathsOf(me) == 1;
  }));
  Pass(100);
  game.servers.EndMatch(1);
  ASSERT_TRUE(PassUntil([] { return UIManager::IsOpen<ResultUI>(); })) << game.Message();
  EXPECT_EQ(Me().PlayData.KillCount, DeathsOf(ann));
  EXPECT_EQ(Me().PlayData.DeadCount, DeathsOf(me));
  EXPECT_EQ(UserInfo::User().salary, money + 190) << "for two kills, doubled";
  Pass(30);
  game.Do("press ResultUI/exit");
  // After a minute without a reply the room may be gone, but then the player is in the lobby.
  ASSERT_TRUE(PassUntil([this] {
    if (!game.Message().empty()) game.CloseMessage();
    return Console::Run("expect startButton 0") == "ok" || Console::Run("expect rooms 0") == "ok";
  }));
  Pass(std::max(600, GetParam().frame + GetParam().seconds * 60 + 60 - now));
  EXPECT_EQ(game.servers.FindRoom(1)->status, Room_Info::Waiting);
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
  game.ReturnToTitle();
  game.EnterLobby("veteran");
  EXPECT_EQ(UserInfo::User().salary, money + 190) << "saved by the server";
}
}  // namespace

// While the match loads, is entered and fought, while the player is dead, and while it ends, is paid and left.
INSTANTIATE_TEST_SUITE_P(WhileItIs, DuelWithALostConnection,
                         testing::Values(Outage{100, 10}, Outage{220, 10}, Outage{240, 60}, Outage{880, 10},
                                         Outage{1060, 10}, Outage{1100, 60}, Outage{1180, 10}),
                         [](const auto& outage) { return "InFrame" + std::to_string(outage.param.frame); });

TEST_F(Duel, ContinuesThreeSecondsAfterALostConnection) {
  Begin();
  for (double seconds : {2., 10., 60.}) {
    LoseConnectionFor(int(seconds * 60));
    game.Do("wait 180");
    Hit(Me().Id, 10);
    EXPECT_LT(Me().Status.Current.HP, 100) << "can be hit three seconds after an outage of " << seconds;
    EXPECT_EQ(game.Message(), "");
    Me().Status.Init();
  }
}

// A suspended device also loses messages, but without noticing the silence.
TEST_F(Duel, CatchesUpAfterALostConnection) {
  Begin();
  for (const bool isSuspended : {false, true}) {
    SCOPED_TRACE(isSuspended);
    const glm::vec3 there = Me().object().Position() + Me().object().Forward() * (isSuspended ? 6.f : 3.f);
    game.servers.Break("match:dead");
    game.servers.SendInMatch("ann", MoveReq{ann, there});
    Hit(Me().Id, 40);
    constexpr int frames = 1200;
    if (isSuspended)
      for (int frame = 0; frame < frames; ++frame) game.servers.Advance(1. / 60);
    else game.Do("wait " + std::to_string(frames));
    game.EndFault("match");
    if (isSuspended) World::Frame(frames / 60.);
    game.Do("wait 180");
    EXPECT_EQ(game.Message(), "");
    EXPECT_EQ(Me().Status.Current.HP, isSuspended ? 20 : 60);
    EXPECT_LT(glm::distance(Ann()->object().Position(), there), 1) << "her new position is known";
  }
}

TEST_F(Duel, OldShotsAreNotHeardAfterTheDeviceWasSuspended) {
  Begin();
  const std::string gun = Ann()->Inven->CurrentWeapon->OriginName;
  for (int frame = 0; frame < 1200; ++frame) {
    game.servers.Advance(1. / 60);
    if (frame % 60 == 0) game.servers.SendInMatch("ann", FireReq{ann, gun, {{.direction = {frame, 0, 1}}}});
  }
  World::Frame(20);
  game.Do("wait 1");
  EXPECT_LT(PoolingManager::Effect.GetList("MuzzleFlash_3rd").size(), 3);
}

// The connection is lost for a while, at different moments while the match starts.
TEST_F(Duel, ContinuesAfterALostConnectionDuringTheStart) {
  const int moments[] = {20, 160, 240};  // frames since the start button
  for (int frames : moments) {
    SCOPED_TRACE(frames);
    StartMatch();
    game.Do("wait " + std::to_string(frames));
    LoseConnectionFor(400);
    ASSERT_TRUE(game.Until(HasBegun, 40));
    FindAnn();
    Kill();
    EXPECT_EQ(Me().PlayData.KillCount, 1);
    LeaveMatch();
    game.Do("expect Lobby_MainUI 20\nwait 10");
    game.servers.Ask("ann", LeaveRoomReq{});
  }
}

// Only datagrams are lost, so the connection to the game server doesn't reveal it.
TEST_F(Duel, WarnsWhenTheMatchServerDoesNotAnswer) {
  Begin();
  game.servers.Break("match:dead");
  game.Do("wait 500");
  EXPECT_TRUE(UIManager::IsOpen<NoticeUI>()) << "the player is warned";
  game.EndFault("match");
  game.Do("wait 180");
  EXPECT_FALSE(UIManager::IsOpen<NoticeUI>());
  game.servers.Break("match:dead");
  game.Do("wait 5700");
  EXPECT_EQ(game.Message(), GetText(Texts::connectionLost) + "\n- ErrorCode 01 -");
}

TEST_F(Duel, NoticesALostConnectionBetweenRounds) {
  for (const auto& [fault, code] : {std::pair("game:cut", ""), {"game:dead", "\n- ErrorCode 01 -"}}) {
    SCOPED_TRACE(fault);
    Begin("press modes[1]\n");
    Hit(Me().Id, 100);
    game.Do("wait 60");
    game.servers.Break(fault);
    if (std::string(fault) == "game:dead") game.servers.Break("match:dead");
    EXPECT_TRUE(game.Until([this] { return !game.Message().empty(); }, 120));
    EXPECT_EQ(game.Message(), GetText(Texts::connectionLost) + code);
    for (const char* server : {"game", "match"}) game.EndFault(server);
    game.ReturnToTitle();
    game.EnterLobby("veteran");
    game.servers.Ask("ann", LeaveRoomReq{});
  }
}

TEST_F(Duel, CanCheckWhetherTheGameServerReplies) {
  Begin();
  game.Do("old check\nwait 900");
  EXPECT_EQ(game.Message(), "");
  game.servers.Break("game:dead");
  game.Do("wait 750");
  EXPECT_EQ(game.Message(), GetText(Texts::connectionLost) + "\n- ErrorCode 01 -");
}

// Its connection stays open, but nothing arrives any more.
TEST_F(Duel, DoesNotWaitForeverForTheGameServer) {
  for (const int frames : {20, 200}) {  // since the start button: while the map loads, and while waiting for the others
    SCOPED_TRACE(frames);
    StartMatch();
    game.Do("wait " + std::to_string(frames));
    game.servers.Break("game:dead");
    EXPECT_TRUE(game.Until([this] { return !game.Message().empty(); }, 120));
    EXPECT_EQ(game.Message(), GetText(Texts::connectionLost));
    game.EndFault("game");
    game.ReturnToTitle();
    game.EnterLobby("veteran");
    game.servers.Ask("ann", LeaveRoomReq{});
  }
}

// The match ends while the connection is lost, and still only once.
TEST_F(Duel, EndsOnceAfterALostConnection) {
  const int money = UserInfo::User().salary;
  Begin();
  for (int kills = 0; kills < 10; ++kills) {
    Kill();
    if (kills == 4 || kills == 9) LoseConnectionFor(600);
    if (kills < 9) game.Do("wait 330");
  }
  game.Do("expect ResultUI/exit 15");
  EXPECT_EQ(Me().PlayData.KillCount, 10);
  EXPECT_EQ(UserInfo::User().salary, money + 430) << "for ten kills, doubled";
  game.Do("press ResultUI/exit\nexpect Lobby_EnterRoomUI/startButton 20\nwait 10");
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
}
