#include <gtest/gtest.h>

#include "game/common/ui/message_boxes.h"
#include "online_game.h"

struct Popup_BuyCoin;
struct Popup_SelectMapUI;
struct RankingUI;
struct ServerSelectUI;

using namespace engine;

struct Screens : testing::Test {
  OnlineGame game;
  void SetUp() override { game.EnterLobby("veteran"); }
  std::string Title() { return UIManager::GetUI<TextUI>(false)->title->text; }
};

TEST_F(Screens, AllOpen) {
  for (const std::string& path : Content::List("", Template::endings)) {
    const ScreenName name{path.substr(path.rfind('/') + 1)};
    const bool isThere = (path.starts_with("UI/") || path.ends_with("UI")) && ReadableAs<ScreenName>(name.text);
    if (!isThere || !Template::Load(path)->RootType()->Is(TypeOf<UIBase>())) continue;  // some are labels in a match
    Ref<UIBase> screen = UIManager::GetUI(name, true);
    ASSERT_TRUE(screen) << path;
    const bool wasOpen = screen->object().IsActive();
    UIManager::OpenUI(name);
    game.Do("wait 3");
    EXPECT_EQ(Faults::All(), std::vector<std::string>()) << path;
    if (!wasOpen) UIManager::CloseUI(name);
  }
}

TEST_F(Screens, AreCreatedHiddenAndReused) {
  const auto way = UIManager::nowUI;
  Ref<UIBase> ranking = UIManager::GetUI(ScreenOf<RankingUI>(), true);
  EXPECT_FALSE(ranking->object().IsActive());
  EXPECT_EQ(UIManager::nowUI, way);
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(UIManager::OpenUI(ScreenOf<RankingUI>()).get(), ranking.get());
    EXPECT_FALSE(UIManager::OpenUI(ScreenOf<RankingUI>())) << "already open";
    UIManager::CloseUI<RankingUI>();
  }
  EXPECT_EQ(UIManager::nowUI.size(), way.size() + 2);
}

TEST_F(Screens, AMessagesCallbackMayOpenTheNext) {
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

TEST_F(Screens, NothingCoversAMessage) {
  OpenTextUI("message", "text");
  UIManager::OpenUI(ScreenOf<Popup_SelectMapUI>());
  game.Do("wait 2\npress TextUI/Button\nexpect Popup_SelectMapUI 1");
  UIManager::OpenUI(ScreenOf<Popup_BuyCoin>());
  game.Do("wait 2\npress Popup_BuyCoin/drop\nwait 2");
  OpenTextUI("message", "text");
  game.Do("wait 2\npress TextUI/Button\nwait 2");
  EXPECT_EQ(game.Message(), "");
}
TEST_F(Screens, OtherMessagesDoNotReplaceALostConnection) {
  int answers = 0;
  OpenTextUI("lost", "text", TextUIType::Netwrok, [&](bool) { ++answers; });
  OpenTextUI("other", "text");
  EXPECT_EQ(Title(), "LOST");
  game.CloseMessage();
  EXPECT_EQ(answers, 1);
  OpenTextUI("other", "text");
  EXPECT_EQ(Title(), "OTHER");
}

TEST_F(Screens, TheSpinnerTimesOut) {
  const struct {
    LoadingType type;
    bool choosesServer;
    double seconds;  // 0 = never
  } cases[] = {{LoadingType::Loading, false, 10}, {LoadingType::Login, false, 0}, {LoadingType::Loading, true, 30}};
  for (auto& c : cases) {
    if (c.choosesServer) UIManager::OpenUI(ScreenOf<ServerSelectUI>());
    CloseLoading();  // the spinner of the request for the server list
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
