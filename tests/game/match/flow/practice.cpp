#include <gtest/gtest.h>

#include "engine/app/console.h"
#include "engine/app/scenes.h"
#include "engine/ui/find.h"
#include "game/common/data/game_optione.h"
#include "game/common/data/user_info.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/message_boxes.h"
#include "game/match/characters/character.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/player_camera.h"
#include "game/match/characters/player_move.h"
#include "game/match/controls/input_manager.h"
#include "game/match/flow/ingame.h"
#include "game/match/flow/leaving.h"
#include "game/match/flow/network_ingame.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/weapons/inventory.h"
#include "offline_game.h"
#include "online_game.h"

using enum EGameModeType;

namespace {
Character& Me() { return *Character::MyPlayer; }

void StandBefore(const Character& other) {
  constexpr float away = 1.8f;
  const glm::vec3 at = other.object().Position() + other.object().Forward() * away;
  Me().SetPosition(at, {0, other.object().Angles().y + 180, 0});
}
}  // namespace

TEST(Practice, CanBePlayedWithKeys) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do(
      "press rooms\nexpect practice 5\npress practice\nexpect startButton 5\nwait 30\npress startButton\nexpect InGameUI 20\nwait 60");
  ASSERT_TRUE(InGameSend::ReadyToSend);
  const glm::vec3 start = Me().object().Position();
  game.Do("key w down\nwait 60\nkey w up\nwait 30");
  EXPECT_GT(glm::distance(start, Me().object().Position()), 2);
  game.Do("key digit2 down\nwait 2\nkey digit2 up\nwait 90");
  EXPECT_EQ(Me().Inven->CurrentWeapon.get(), Me().Inven->Weapons[Inventory::Sub].get());

  const Ref<Character> dummy = Character::Find(65000);
  ASSERT_TRUE(dummy);
  StandBefore(*dummy);
  game.Do("wait 10");
  for (int shots = 0; shots < 12 && dummy->Status.IsAlive(); ++shots)
    game.Do("key mouseleft down\nwait 2\nkey mouseleft up\nwait 20");
  EXPECT_TRUE(dummy->Status.IsDeath());
  EXPECT_EQ(Me().PlayData.KillCount, 1);
  EXPECT_EQ(dummy->PlayData.DeadCount, 1);
  game.Do("wait 330");
  EXPECT_TRUE(dummy->Status.IsAlive()) << "five seconds later";
  Me().Damage({.hp = 100});
  game.Do("wait 130\nkey mouseleft down\nwait 2\nkey mouseleft up\nwait 5");
  EXPECT_EQ(InGameUI::instance->watchedUI->UserName->text, "Target");
  LeaveMatch();
  game.Do("expect Lobby_MainUI 20");
  EXPECT_EQ(UserInfo::Room().room_id, 0);
}

// Left thumb on the joystick, right thumb on the trigger, and another finger for the rest.
TEST(Practice, CanBePlayedByTouch) {
  OnlineGame game({.device = DeviceKind::Phone});
  game.EnterLobby("veteran");
  game.Do(
      "press rooms\nexpect practice 5\npress practice\nexpect startButton 5\nwait 30\npress startButton\nexpect InGameUI 20");
  EXPECT_FALSE(InGameSend::ReadyToSend);
  const glm::vec3 spawn = Me().object().Position();
  game.Do("touch 1 down 128 403\nwait 2\ntouch 1 move 128 466\nwait 40\ntouch 1 up\nwait 30");
  EXPECT_GT(glm::distance(spawn, Me().object().Position()), .5f) << "the thumb was down before the match began";
  const Ref<Character> dummy = Character::Find(65000);
  ASSERT_TRUE(dummy && InGameSend::ReadyToSend);
  const glm::vec3 start = Me().object().Position();
  const int full = Me().Inven->CurrentWeapon->CurrentMagazine;
  game.Do(
      "touch 1 down 128 403\nwait 2\ntouch 1 move 128 340\nwait 30\ntouch 2 down 838 388\nwait 40\ntouch 1 up\ntouch 2 up\nwait 20");
  EXPECT_GT(glm::distance(start, Me().object().Position()), 2) << "the player runs";
  EXPECT_LT(Me().Inven->CurrentWeapon->CurrentMagazine, full) << "and shoots";
  const glm::vec3 stands = Me().object().Position();
  const glm::ivec2 trigger = PixelsOf(*InGameUI::instance->SettingButtons[size_t(eGameButtonType::Shot2)]).from + 20;
  game.Do(fmt::format("touch 1 down {0} {1}\nwait 2\ntouch 1 move {0} {2}\nwait 30\ntouch 1 up\nwait 20", trigger.x,
                      trigger.y, trigger.y - 60));
  EXPECT_EQ(Me().object().Position(), stands) << "a touch on a button doesn't move the joystick beside it";
  Devices::Finger(1, PointerEvent::Phase::Down, {128, 403});
  Devices::Finger(1, PointerEvent::Phase::Move, {128, 340});
  game.Do("wait 20");
  EXPECT_GT(glm::distance(stands, Me().object().Position()), 1) << "the thumb was faster than a slow frame";
  OpenTextUI("message", "text");
  game.Do("wait 60");
  const glm::vec3 reads = Me().object().Position();
  game.Do("press TextUI/Button\nwait 30\ntouch 1 up\nwait 20");
  EXPECT_GT(glm::distance(reads, Me().object().Position()), 1) << "the thumb stayed on the joystick";
  const std::pair<const char*, int> cases[] = {{"touch 1 down 128 403\nwait 5\npress options", 340},
                                               {"press options\nwait 5\ntouch 1 down 128 403", 466}};  // and back
  for (const auto& [order, to] : cases) {
    game.Do(fmt::format("{}\nwait 2\ntouch 1 move 128 {}\nwait 20", order, to));
    const glm::vec3 chooses = Me().object().Position();
    game.Do("key back\nwait 30\ntouch 1 up\nwait 20");
    EXPECT_GT(glm::distance(chooses, Me().object().Position()), 1) << "the thumb was down when the panel closed";
  }
  game.Do(
      "touch 1 down 128 403\nwait 2\ntouch 2 down 600 200\nwait 2\npress options\nwait 5\ntouch 1 up\ntouch 2 up\nwait 5\n"
      "key back\nwait 20");
  const float yaw = Me()._PlayerCamera->Look().y;
  game.Do("touch 1 down 600 200\nwait 2\ntouch 1 move 660 200\nwait 2\ntouch 1 up\nwait 2");
  EXPECT_NE(Me()._PlayerCamera->Look().y, yaw) << "also after the options were opened while turning";
  game.Do("touch 2 down 838 388\nwait 2\ntouch 1 down 660 200\nwait 2");
  const float firing = Me()._PlayerCamera->Look().y;
  game.Do("touch 1 move 600 200\nwait 2");
  EXPECT_GT(std::abs(Me()._PlayerCamera->Look().y - firing), 5) << "the thumb aims while the index finger fires";
  game.Do("touch 2 up\nwait 2\ntouch 1 move 660 200\nwait 2\ntouch 1 up\nwait 30");
  EXPECT_NEAR(Me()._PlayerCamera->Look().y, firing, 2) << "and goes on when it is lifted";
  game.Do(
      "touch 2 down 700 250\nwait 2\ntouch 1 down 660 200\nwait 2\ntouch 1 move 440 200\nwait 2\ntouch 2 move 702 250\nwait 2");
  const float before = Me()._PlayerCamera->Look().y;
  game.Do("touch 1 move 380 200\nwait 2\ntouch 1 up\ntouch 2 up");
  EXPECT_GT(std::abs(Me()._PlayerCamera->Look().y - before), 5) << "although the palm touches the screen, too";
  const glm::ivec2 jump = PixelsOf(*InGameUI::instance->SettingButtons[size_t(eGameButtonType::Jump)]).from + 20;
  const auto turnFrom = [&](glm::ivec2 from, int pixels) {
    const glm::vec2 before = Me()._PlayerCamera->Look();
    game.Do(
        fmt::format("touch 1 down {0} {1}\nwait 2\ntouch 1 move {0} {2}\nwait 2\ntouch 1 move {0} {3}\nwait 2\n"
                    "touch 1 up\nwait 60",
                    from.x, from.y, from.y + pixels / 2, from.y + pixels));
    return Me()._PlayerCamera->Look().x - before.x;
  };
  EXPECT_EQ(turnFrom(jump, 8), 0) << "a thumb that rolls on a button doesn't shift the aim";
  EXPECT_GT(turnFrom(jump, 40), 2) << "but it can turn the view from there";
  StandBefore(*dummy);
  game.Do("wait 10\ntouch 2 down 838 388\nwait 90\ntouch 2 up\nwait 10");
  EXPECT_EQ(Me().PlayData.KillCount, 1);

  const auto die = [] {
    Me().Status.Current.HP = 0;
    InGameUI::instance->Death();
  };
  const auto respawn = [] {
    Me().Status.Current.HP = Me().Status.Default.HP;
    InGameUI::instance->Revive(Me().Status.Default.HP);
  };
  die();
  game.Do("touch 1 down 300 290\nwait 2\ntouch 1 move 300 230\nwait 10");
  const glm::vec3 fell = Me().object().Position();
  respawn();
  game.Do("wait 30\ntouch 1 up");
  EXPECT_GT(glm::distance(fell, Me().object().Position()), 1) << "the thumb was already down before the respawn";
  const std::string holdTrigger = fmt::format("touch 2 down {} {}\nwait 5", trigger.x, trigger.y);
  for (const bool isHeldBefore : {true, false}) {
    if (isHeldBefore) game.Do(holdTrigger);
    die();
    game.Do(isHeldBefore ? "wait 5" : holdTrigger);
    respawn();
    game.Do("wait 5\ntouch 1 down 128 403\nwait 2\ntouch 1 move 128 340\nwait 5");
    EXPECT_EQ(Stick::Direction.y, 1) << "the index finger was on the trigger before the respawn " << isHeldBefore;
    game.Do("touch 1 up\ntouch 2 up\nwait 5");
  }
  Me().Inven->CurrentWeapon->CurrentMagazine = 0;  // no recoil
  game.Do(holdTrigger);
  EXPECT_EQ(turnFrom(jump, 8), 0) << "the thumb may also roll while the index finger fires";
  game.Do("touch 2 up\nwait 5");
  game.Do("press options\nwait 10\npress leave\nwait 10\npress exit\nexpect Lobby_MainUI 20");
}

TEST(Practice, TheViewFollowsTheDevice) {
  const OfflineGame game("ffa_RepairCenter", {.device = DeviceKind::Phone});
  Scenes::Show("ffa_RepairCenter");
  ASSERT_EQ(Console::Run("expect InGameUI 20"), "ok");
  Console::Run("wait 60");
  Game_Optione::GyroscopeValue = 1;
  Game_Optione::GyroscopeScopeSensitivityValue = .2f;
  constexpr float turned = 7.2f;  // degrees for 0.1 radians at this sensitivity
  const std::pair<glm::vec2, glm::vec2> cases[] = {
      {{.1f, 0}, {-turned, 0}}, {{0, .1f}, {0, -turned}}, {{-.1f, -.1f}, {turned, turned}}, {{.009f, .009f}, {0, 0}}};
  for (const auto& [rate, expected] : cases) {
    const glm::vec2 before = Me()._PlayerCamera->Look();
    Console::Run(fmt::format("turn {} {} 0", rate.x, rate.y));
    Console::Run("wait 59");
    Console::Run("turn 0 0 0");
    const glm::vec2 by = Me()._PlayerCamera->Look() - before;
    EXPECT_LT(glm::distance(by, expected), .01f) << rate.x << " " << rate.y << ": " << by.x << " " << by.y;
  }
  Game_Optione::GyroscopeValue = 0;
}

TEST(Practice, WithoutServersEndsAtTheTitle) {
  const OfflineGame game("ffa_RepairCenter");
  Scenes::Show("ffa_RepairCenter");
  for (const char* command : {"expect InGameUI 20", "leave", "return", "wait 60"})
    EXPECT_EQ(Console::Run(command), "ok");
  EXPECT_FALSE(UIManager::IsOpen<TextUI>()) << "there is no connection that could be lost";
  LeaveMatch();
  EXPECT_EQ(LoadSceneManager::instance->currentScene, eSceneType::Title);
}
