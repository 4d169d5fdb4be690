#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/app/preferences.h"
#include "engine/core/screen.h"
#include "engine/input/devices.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/settings/button_setting_ui.h"
#include "game/match/controls/input_manager.h"
#include "game/match/flow/ingame.h"
#include "game/match/hud/in_game_ui.h"
#include "online_game.h"

using enum eGameButtonType;

namespace {
// Arranges the touch buttons during practice, on screens of different shapes.
struct TouchButtons : testing::TestWithParam<std::pair<int, int>> {
  TouchButtons() {
    game.EnterLobby("veteran");
    game.Do(
        "press rooms\nexpect practice 5\npress practice\nexpect startButton 5\nwait 30\npress startButton\n"
        "expect InGameUI 20\nwait 60");
    game.Do("press Option/options\nwait 5");
    OpenEditor();
  }
  void OpenEditor() {
    game.Do("press optionUI/layout\nwait 10");
    editor = UIManager::GetOpen<ButtonSettingUI>();
  }
  static glm::vec2 InMatch(eGameButtonType type) {
    return InGameUI::instance->SettingButtons[size_t(type)]->AnchoredPosition();
  }
  glm::vec2 At(eGameButtonType type) const { return editor->Buttons[size_t(type)]->object().AnchoredPosition(); }

  // Converts units from the centre of the screen to pixels of this device.
  static std::string Pixel(glm::vec2 place) {
    const glm::vec2 part = glm::vec2(.5f) + glm::vec2(place.x, -place.y) / glm::vec2(1920, 1080);
    const glm::ivec2 pixel = glm::round(part * glm::vec2(engine::Screen::Size()));
    return fmt::format("{} {}", pixel.x, pixel.y);
  }
  void Drag(glm::vec2 from, glm::vec2 to) {
    std::string commands = "touch 1 down " + Pixel(from) + "\nwait 2\n";
    for (float part : {.3f, .6f, 1.f}) commands += "touch 1 move " + Pixel(glm::mix(from, to, part)) + "\nwait 2\n";
    game.Do(commands + "touch 1 up\nwait 5");
  }
  void Tap(glm::vec2 at) { game.Do("touch 1 down " + Pixel(at) + "\nwait 3\ntouch 1 up\nwait 5"); }
  void Save() {
    game.Do("press ButtonSettingUI/save\nwait 5");
    game.CloseMessage();
    game.Do("wait 5");
  }

  OnlineGame game{{.device = engine::DeviceKind::Phone, .size = {GetParam().first, GetParam().second}}};
  Ref<ButtonSettingUI> editor;
};
}  // namespace
INSTANTIATE_TEST_SUITE_P(Shapes, TouchButtons,
                         testing::Values(std::pair(1920, 1080), std::pair(2400, 1080), std::pair(1440, 1080)),
                         [](const auto& one) { return fmt::format("{}x{}", one.param.first, one.param.second); });

TEST_P(TouchButtons, CanBeArranged) {
  constexpr float pixel = 4;  // tolerance in units
  const glm::vec2 jump = InMatch(Jump), beside(20, 30), away(-400, 200);
  EXPECT_EQ(At(Jump), jump) << "both are at the default position";
  Drag(jump + beside, jump + beside + away);
  EXPECT_LT(glm::distance(At(Jump), jump + away), pixel) << "stays under the finger";
  const glm::vec2 gear(892, 466);
  Drag(gear, gear + glm::vec2(60, -900));
  EXPECT_NEAR(At(Option).x, 6, pixel) << "stops at the edge";
  EXPECT_NEAR(At(Option).y, -900, pixel);

  Tap(jump + away);
  const glm::vec2 knob(-34, 414);
  Drag(knob, knob + glm::vec2(400, 0));
  const glm::vec2 opacityKnob(164, 306);
  Drag(opacityKnob, opacityKnob - glm::vec2(400, 0));
  Drag(InMatch(Reload), glm::vec2(252, 100));
  Drag(knob, knob - glm::vec2(400, 0));
  EXPECT_LT(At(Reload).y, 60) << "a small button must not end up below the save button";
  game.Do("press hideObj/Button[1]\nwait 3");
  Save();
  EXPECT_LT(glm::distance(InMatch(Jump), jump + away), pixel);
  EXPECT_FLOAT_EQ(InGameUI::instance->SettingButtons[size_t(Jump)]->LocalScale().x, ButtonLayout::maxScale);
  EXPECT_FLOAT_EQ(InGameUI::instance->SettingButtons[size_t(Jump)]->GetInDescendants<Image>()->colour.a,
                  ButtonLayout::minOpacity);
  EXPECT_FALSE(InGameUI::instance->SettingButtons[size_t(Reload)]->IsActive());

  engine::Preferences::SetFloat("UseInfoOpacity2_1", .5f);
  InGameUI::instance->OnOpen();
  EXPECT_EQ(InGameUI::instance->player->nickText->colour.a, .5f);

  engine::Preferences::SetFloat("MovePosX2_1", -60);
  engine::Preferences::SetFloat("MovePosY2_1", 330);
  engine::Preferences::SetFloat("MoveScale2_1", 2.5f);
  InGameUI::instance->SetButtonPosition();
  InGameUI::instance->optionUI->SetModuleOnOff(false);
  const glm::vec2 stick = InMatch(Move) + glm::vec2(80, 0),
                  diagonal = glm::vec2(60, 60) * glm::vec2(1920, 1080) / glm::vec2(engine::Screen::Size());
  game.Do("touch 1 down " + Pixel(stick) + "\nwait 2\ntouch 1 move " + Pixel(stick + diagonal) + "\nwait 2");
  EXPECT_GT(Stick::Direction.y, 0) << "works at any size and place, even across the middle of the screen";
  EXPECT_NEAR(Stick::Direction.x, Stick::Direction.y, .03f) << "follows the finger on each shape of screen";
  game.Do("touch 1 up\npress Option/options\nwait 5");

  // Damaged values leave every button usable.
  engine::Preferences::SetFloat("ShotScale2_1", 0);
  engine::Preferences::SetFloat("ShotPosX2_1", std::numeric_limits<float>::quiet_NaN());
  InGameUI::instance->SetButtonPosition();
  EXPECT_EQ(InGameUI::instance->SettingButtons[size_t(Shot)]->LocalScale().x, 1);
  EXPECT_EQ(InMatch(Shot).x, 716);

  OpenEditor();
  const glm::vec2 walk = At(Walk);
  game.Do("touch 1 down " + Pixel(walk) + "\nwait 2\ntouch 1 move " + Pixel(walk + 50.f) + "\nkey back\ntouch 1 up");
  OpenEditor();
  Tap(At(Walk));
  EXPECT_TRUE(editor->scaleObj->IsActive()) << "can be selected although the editor was closed during a drag";
  game.Do("press ButtonSettingUI/reset\nwait 3");
  Save();
  EXPECT_EQ(InMatch(Jump), jump);
  EXPECT_TRUE(InGameUI::instance->SettingButtons[size_t(Reload)]->IsActive());
}
