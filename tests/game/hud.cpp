#include <gtest/gtest.h>

#include "engine/app/preferences.h"
#include "engine/input/devices.h"
#include "game/hud/button_setting_ui.h"
#include "game/hud/in_game_ui.h"
#include "game/match/ingame.h"
#include "game/ui/ui_manager.h"
#include "online_game.h"

using enum eGameButtonType;

// A thumb arranges its buttons in the middle of a practice.
TEST(ButtonLayout, IsArrangedByFingersAndKept) {
  OnlineGame game;
  engine::Devices::SetKind(engine::DeviceKind::Phone);
  game.EnterLobby("veteran");
  game.Do(
      "press rooms\nexpect practice 5\npress practice\nexpect startButton 5\nwait 30\npress startButton\nexpect InGameUI 20\nwait 60");
  const auto placeInMatch = [](eGameButtonType type) {
    return InGameUI::instance->SettingButtons[size_t(type)]->AnchoredPosition();
  };
  const glm::vec2 jumpBefore = placeInMatch(Jump);
  UIManager::OpenUI(eUItype::ButtonSettingUI);
  game.Do("wait 5");
  const Ref<ButtonSettingUI> editor = UIManager::GetOpen<ButtonSettingUI>();
  const auto at = [&](eGameButtonType type) { return editor->Buttons[size_t(type)]->object().AnchoredPosition(); };
  EXPECT_EQ(at(Jump), jumpBefore) << "both stand where the game came with them";

  // It is taken beside its middle and doesn't jump under the finger; nothing can be dragged out of the picture.
  game.Do(
      "touch 1 down 910 330\nwait 2\ntouch 1 move 900 300\nwait 2\ntouch 1 move 700 200\nwait 2\ntouch 1 up\nwait 5");
  EXPECT_NEAR(at(Jump).x, jumpBefore.x - 400, 6);
  EXPECT_NEAR(at(Jump).y, jumpBefore.y + 200, 6);
  game.Do(
      "touch 1 down 700 200\nwait 2\ntouch 1 move 720 240\nwait 2\ntouch 1 move 700 200\nwait 2\ntouch 1 move 720 240\nwait 2\ntouch 1 up\nwait 5");
  EXPECT_TRUE(editor->scaleObj->IsActive()) << "dragged twice, it is still chosen";
  ButtonSettingDrag& shot = *editor->Buttons[size_t(Shot)];
  shot.BeginDrag({800, 150});
  shot.Drag({90000, -90000});
  EXPECT_LE(at(Shot).x, 960);
  EXPECT_GE(at(Shot).y, -540);

  editor->Choose(editor->Buttons[size_t(Reload)]);
  editor->OnClick_Hide(1);
  editor->scaleSlider->Set(1);
  editor->OnClick_Save();
  game.CloseMessage();
  game.Do("wait 5");
  EXPECT_NEAR(placeInMatch(Jump).x, jumpBefore.x - 400, 6);
  EXPECT_FALSE(InGameUI::instance->SettingButtons[size_t(Reload)]->IsActive());

  // Damaged values leave every button usable.
  engine::Preferences::SetFloat("ShotScale2_1", 0);
  engine::Preferences::SetFloat("ShotPosX2_1", std::numeric_limits<float>::quiet_NaN());
  InGameUI::instance->SetButtonPosition();
  EXPECT_EQ(InGameUI::instance->SettingButtons[size_t(Shot)]->LocalScale().x, 1);
  EXPECT_EQ(placeInMatch(Shot).x, 716);
}
