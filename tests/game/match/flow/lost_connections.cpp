#include <gtest/gtest.h>

#include "engine/app/console.h"
#include "game/common/data/user_info.h"
#include "game/common/ui/ui_manager.h"
#include "game/match/characters/character.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/controls/input_manager.h"
#include "messages/match_rounds.h"
#include "messages/match_start.h"
#include "online_game.h"
#include "servers/rooms/room.h"
#include "tests/arms.h"

struct ResultUI;

namespace {
struct Outage {
  int frame, seconds;
};

// A short duel with ann, whom the test controls. The connection is lost for a while.
struct DuelWithALostConnection : testing::TestWithParam<Outage> {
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

  OnlineGame game;
  std::map<uint16_t, int> deaths;
  int now = 0;  // frames since the start
};

TEST_P(DuelWithALostConnection, EndsCorrectly) {
  for (const char* name : {"veteran", "ann", "bob"}) Arm(game.servers, name, "A0210");  // a Longshore
  game.EnterLobby("veteran");
  const int money = UserInfo::User().salary;
  game.Do(
      "press rooms\nexpect Lobby_WaitingRoomUI/create 5\nwait 3\npress Lobby_WaitingRoomUI/create\n"
      "press Popup_CreateRoomUI/create\nexpect Lobby_EnterRoomUI/startButton 5");
  game.servers.Ask("ann", EnterRoomReq{"", 1});
  game.servers.Ask("ann", GameReadyReq{StatusType::Ready});
  game.Do("wait 70\npress startButton");
  Pass(1);
  ASSERT_TRUE(PassUntil([this] {
    game.servers.SendInMatch("ann", EnterReq{});
    return InGameSend::ReadyToSend && !InputBlock::All;
  })) << game.Message();
  uint16_t ann = 0, me = UserInfo::GameID;
  for (auto& [id, member] : UserInfo::Room().room_userdata)
    if (member.nickname == "ann") ann = id;
  for (int kills = 1; kills <= 2; ++kills) {
    ASSERT_TRUE(PassUntil([&] {
      const glm::vec3 at = Character::MyPlayer->object().Position();
      game.servers.SendInMatch("ann", MoveReq{ann, at + Character::MyPlayer->object().Forward()});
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
  EXPECT_EQ(Character::MyPlayer->PlayData.KillCount, DeathsOf(ann));
  EXPECT_EQ(Character::MyPlayer->PlayData.DeadCount, DeathsOf(me));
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
