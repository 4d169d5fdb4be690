#include <gtest/gtest.h>

#include "game/ground/ui/message_boxes.h"
#include "online_game.h"

using namespace engine;

struct Screens : testing::Test {
  OnlineGame game;
  void SetUp() override { game.EnterLobby("veteran"); }
  std::string Title() { return UIManager::GetUI<TextUI>(false)->title->text; }
};

// Some members are names only: nobody opens them.
static bool HasScreen(const std::string& name) {
  for (const char* other : {"None", "Lobby_PlayerInfoUI", "Lobby_LobbyRoomUI", "Popup_TextUI", "Popup_RandomWeaponUI",
                            "Popup_WeaponInfoUI", "Popup_PartsInfoUI", "WebView_Canclebutton", "ExperienceUI"})
    if (name == other) return false;
  return !name.ends_with("_Begin") && !name.ends_with("_End");
}

TEST_F(Screens, EveryOneOpens) {
  for (auto& [name, type] : TableOf(eUItype{}).members) {
    if (!HasScreen(name)) continue;
    Ref<UIBase> screen = UIManager::GetUI(eUItype(type), true);
    ASSERT_TRUE(screen) << name;
    const bool wasOpen = screen->object().IsActive();
    UIManager::OpenUI(eUItype(type));
    game.Do("wait 3");
    EXPECT_EQ(Faults::All(), std::vector<std::string>()) << name;
    if (!wasOpen) UIManager::CloseUI(eUItype(type));
  }
}

TEST_F(Screens, AreMadeHiddenAndOpenedAgain) {
  const auto way = UIManager::nowUI;
  Ref<UIBase> ranking = UIManager::GetUI(eUItype::RankingUI, true);
  EXPECT_FALSE(ranking->object().IsActive());
  EXPECT_EQ(UIManager::nowUI, way);
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(UIManager::OpenUI(eUItype::RankingUI).get(), ranking.get());
    EXPECT_FALSE(UIManager::OpenUI(eUItype::RankingUI)) << "it is open";
    UIManager::CloseUI(eUItype::RankingUI);
  }
  EXPECT_EQ(UIManager::nowUI.size(), way.size() + 2);
}

TEST_F(Screens, AnAnswerMayOpenTheNextMessage) {
  std::string answers;
  auto ask = [&] {
    OpenTextUI("first", "text", "go", "stay", [&](bool ok) {
      answers += ok ? "yes " : "no ";
      OpenTextUI("second", "text");
    });
  };
  for (const char* button : {"GO", "STAY"}) {
    ask();
    game.Do("wait 2\npress TextUI/Button[\"" + std::string(button) + "\"]\nwait 2");
    EXPECT_EQ(Title(), "SECOND");
    EXPECT_TRUE(UIManager::IsOpen<TextUI>());
    game.CloseMessage();
  }
  EXPECT_EQ(answers, "yes no ");
}

TEST_F(Screens, NoneCoversAMessage) {
  OpenTextUI("message", "text");
  UIManager::OpenUI(eUItype::Popup_SelectMapUI);
  game.Do("wait 2\npress TextUI/Button\nexpect Popup_SelectMapUI 1");
}
TEST_F(Screens, ALostConnectionIsNotTalkedOver) {
  int answers = 0;
  OpenTextUI("lost", "text", TextUIType::Netwrok, [&](bool) { ++answers; });
  OpenTextUI("other", "text");
  EXPECT_EQ(Title(), "LOST");
  game.CloseMessage();
  EXPECT_EQ(answers, 1);
  OpenTextUI("other", "text");
  EXPECT_EQ(Title(), "OTHER");
}

TEST_F(Screens, TheSpinnerGivesUp) {
  const struct {
    LoadingType type;
    eUItype below;
    double seconds;  // 0: never
  } cases[] = {{LoadingType::Loading, eUItype::None, 10},
               {LoadingType::Login, eUItype::None, 0},
               {LoadingType::Loading, eUItype::ServerSelectUI, 30}};
  for (auto& c : cases) {
    UIManager::OpenUI(c.below);
    CloseLoading();  // its own, while it asks for the servers
    OpenLoadingUI(c.type);
    game.Do("wait " + std::to_string(int(c.seconds ? c.seconds * 60 - 5 : 3000)));
    EXPECT_TRUE(UIManager::IsOpen<Popup_LoadingUI>()) << c.seconds;
    EXPECT_EQ(game.Message(), "");
    if (c.seconds) {
      game.Do("wait 10");
      EXPECT_EQ(game.Message(), GetText(Texts::noAnswer));
      game.CloseMessage();
    }
    CloseLoading();
  }
  OpenTextUI("message", "text");
  OpenLoadingUI(LoadingType::Loading);
  EXPECT_FALSE(UIManager::IsOpen<Popup_LoadingUI>()) << "never over a message";
}
