#include <gtest/gtest.h>

#include "game/data/user_info.h"
#include "game/data/util.h"
#include "game/hud/in_game_ui.h"
#include "game/match/in_game_receive.h"
#include "game/match/in_game_send.h"
#include "game/match/ingame.h"
#include "game/match/network_ingame.h"
#include "game/messages/match_rounds.h"
#include "game/messages/match_start.h"
#include "game/ui/ui_manager.h"
#include "game/world/input_manager.h"
#include "game/world/inventory.h"
#include "online_game.h"

using enum EGameModeType;

namespace {
// The player and ann, who is one of the servers' own, fight on a real match server.
struct Duel : testing::Test {
  Duel() { game.EnterLobby("veteran"); }

  void Begin(const std::string& how = "") {
    game.Do("press rooms\nexpect Lobby_WaitingRoomUI/create 5\nwait 3\npress Lobby_WaitingRoomUI/create\n" + how +
            "press Popup_CreateRoomUI/create\nexpect Lobby_EnterRoomUI/startButton 5");
    game.servers.Ask("ann", EnterRoomReq{"", 1});
    game.servers.Ask("ann", GameReadyReq{1});
    game.Do("wait 70\npress startButton");
    game.servers.Fight("ann", EnterReq{});
    ASSERT_TRUE(game.Until([] { return InGameSend::ReadyToSend && !InputBlock::All; }, 30)) << "it has begun";
    for (auto& [id, member] : UserInfo::Room().room_userdata)
      if (member.nickname == "ann") ann = id;
    ASSERT_TRUE(Ann());
  }
  Ref<Character> Ann() const { return InGameReceive::Find(ann); }
  static Character& Me() { return *Character::MyPlayer; }
  void Hit(uint16_t victim, int damage, const std::string& weapon = "another one") {
    game.servers.Fight("ann", FireReq{ann, weapon, {{.victim = victim, .value = damage}}});
    game.Do("wait 5");
  }
  void Kill() {
    InGameSend::Fire({{.victim = ann, .value = 100, .hitBox = "Body"}}, Me().Inven->CurrentWeapon->OriginName);
    game.Do("wait 5");
  }

  OnlineGame game;
  uint16_t ann = 0;
};
}  // namespace

TEST_F(Duel, IsFoughtToItsEnd) {
  Begin();
  Hit(Me().Id, 30, Ann()->Inven->CurrentWeapon->OriginName);
  EXPECT_EQ(Me().Status.Current.HP, 70);
  Hit(Me().Id, 30);
  EXPECT_EQ(Me().Status.Current.HP, 40);
  Hit(Me().Id, 80);
  EXPECT_TRUE(Me().Status.IsDeath());
  EXPECT_EQ(Ann()->PlayData.KillCount, 1);
  game.Do("wait 330");
  EXPECT_TRUE(Me().Status.IsAlive());
  for (int kills = 1; kills <= 10; ++kills) {
    Kill();
    EXPECT_EQ(Me().PlayData.KillCount, kills);
    if (kills < 10) game.Do("wait 330");
  }
  EXPECT_TRUE(game.Until([] { return UIManager::IsOpen(eUItype::ResultUI); }, 15));
}
