#include <gtest/gtest.h>

#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/scenes/loading_ui.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/message_boxes.h"
#include "game/match/pooling/pooling_manager.h"
#include "messages/clans.h"
#include "messages/maps.h"
#include "messages/match_start.h"
#include "online_game.h"

struct InGameUI;

static void FillRoom() {
  constexpr uint16_t me = 1, force = 1001;
  UserInfo::Room().room_type = EGameModeType::MODETYPE_TRAINING;
  UserInfo::Room().room_userdata[me] = {.id = me, .nickname = UserInfo::User().nick, .country = force};
}
static void Go(OnlineGame& game, eSceneType scene, const char* first) {
  FillRoom();
  LoadSceneManager::instance->LoadScene(scene);
  game.Do(std::string("expect ") + first + " 20");
}

TEST(Scenes, TenChangesLeakNothing) {
  OnlineGame game;
  game.EnterLobby("veteran");
  size_t objects = 0;
  for (int i = 0; i < 10; ++i) {
    Go(game, eSceneType(int(eSceneType::ffa_Desert) + i), "InGameUI");
    EXPECT_TRUE(Util::IsIngame());
    game.ReturnFromMatch();
    game.Do("expect Lobby_MainUI 20\nwait 5");
    if (i == 0) objects = Object::Count();
  }
  EXPECT_EQ(Object::Count(), objects);
}

TEST(Scenes, LoadOneAtATimeWithTheTitleQueued) {
  OnlineGame game;
  game.EnterLobby("veteran");
  auto& scenes = *LoadSceneManager::instance;
  FillRoom();
  scenes.LoadScene(eSceneType::Missle);
  EXPECT_EQ(scenes.LoadingUI->i_progress->fillAmount, 0) << "the bar is empty in the first frame, too";
  scenes.LoadScene(eSceneType::Shanghai);
  game.Do("wait 30");
  UIManager::OpenUI(ScreenOf<Popup_NoticeText>());  // in the scene that is about to end
  OpenTextUI(18, 2047);
  EXPECT_TRUE(game.Until([] { return UIManager::IsOpen<InGameUI>(); }));
  EXPECT_EQ(World::Scene()->name, "Missle");
  EXPECT_FALSE(UIManager::GetUI<Popup_NoticeText>(false));
  EXPECT_EQ(game.Message(), GetText(Texts::noAnswer));
  scenes.LoadScene(eSceneType::Lobby);
  scenes.LoadScene(eSceneType::Title);
  scenes.LoadScene(eSceneType::Shanghai);
  game.Do("expect LoginUI 30");
  EXPECT_EQ(World::Scene()->name, "Title");
}

TEST(Scenes, LeavingWhileAMatchLoadsDiscardsIt) {
  OnlineGame game;
  game.EnterLobby("veteran");
  FillRoom();
  LoadSceneManager::instance->LoadScene(eSceneType::Missle);
  EXPECT_TRUE(game.Until([] { return bool(UIManager::GetUI(ScreenOf<InGameUI>(), false)); }));
  EXPECT_FALSE(UIManager::IsOpen<InGameUI>());
  LoadSceneManager::instance->LoadScene(eSceneType::Lobby);
  game.Do("wait 30");
  EXPECT_TRUE(UIManager::IsOpen<LoadingUI>());
  EXPECT_FALSE(UIManager::GetUI(ScreenOf<InGameUI>(), false));
  game.Do("expect Lobby_MainUI 20");
}

// All players of a match must be on the same map, for which the servers have the navigation graph.
TEST(Scenes, EachMapOpensItsOwnScene) {
  OnlineGame game;
  game.EnterLobby("veteran");
  for (const GameMap& map : gameMaps) {
    FillRoom();
    UserInfo::Room().isquick_match = true;
    game.servers.Tell("veteran", UserReadyNotice{.map = map.number, .room_type = EGameModeType::MODETYPE_TRAINING});
    game.servers.Tell("veteran", DataLoadingStart{});
    game.Do("expect InGameUI 20");
    const auto scene = Content::Read("scenes/" + World::Scene()->name, {".xml"});
    EXPECT_NE(scene->bytes.find(std::string("maps/") + map.name + "\""), std::string::npos) << scene->name;
    game.ReturnFromMatch();
    game.Do("expect Lobby_MainUI 20\nwait 5");
  }
}

// Even those that arrive together with the one that begins the match.
TEST(Scenes, MessagesWaitForTheNextOne) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("wait 5");
  FillRoom();
  UserInfo::Room().isquick_match = true;
  game.servers.Tell("veteran", DataLoadingStart{});
  game.servers.Tell("veteran", ClanPopupNotice{ClanPopupNotice::NewGrade, "2"});
  game.Do("expect InGameUI 20");
  EXPECT_EQ(UserInfo::User().clan_in_grade, GradeInClan::GRADE_STEP);
  EXPECT_EQ(game.Message(), "") << "would cover the match";
}

TEST(Scenes, AMissingSceneLeadsToTheTitle) {
  OnlineGame game;
  game.EnterLobby("veteran");
  Go(game, eSceneType::Ingame_end, "TextUI");
  EXPECT_EQ(game.Message(), GetText(Texts::filesDamaged));
  EXPECT_EQ(ContentErrors::All().size(), 1u);
  ContentErrors::Clear();
  game.CloseMessage();
  game.Do("expect LoginUI 20");
}

TEST(Resume, WithoutConnectionLeadsToTheTitle) {
  OnlineGame game;
  game.Do("leave\nreturn\nwait 5");
  EXPECT_EQ(game.Message(), "") << "the title connects by itself";
  game.EnterLobby("veteran");
  game.Do("leave\nreturn\nwait 5");
  EXPECT_EQ(game.Message(), "");
  game.servers.Break("platform_serverlist:cut");
  game.Do("press ServerText\nwait 60\nleave\nreturn\nwait 5");
  EXPECT_EQ(game.Message(), GetText(Texts::connectionLost));
  game.CloseMessage();
  game.Do("expect LoginUI 20");
}

// ---- pools

namespace {
struct Spark : Pooling {
  std::string ran;
  void OnAwake() override { ran += "awake "; }
  void OnInit() override { ran += "init "; }
  void OnStart() override { ran += "start "; }
  void OnActive() override { ran += "active "; }
  void OnRemove() override { ran += "remove "; }
};
COMPONENT(Spark, Pooling)
}  // namespace

TEST(Pools, ReuseReturnedObjects) {
  Content::Open(TEST_FOLDER "/pools");
  LoadSceneManager* scenes = World::Make("scenes")->Add<LoadSceneManager>();
  scenes->currentScene = eSceneType::Missle;
  PoolingList<Spark> sparks("sparks");
  Ref<Spark> first = sparks.Create("spark", glm::vec3(1, 2, 3)), second = sparks.Create("Spark");
  EXPECT_NE(first.get(), second.get());
  EXPECT_EQ(first->object().Position(), glm::vec3(1, 2, 3));
  World::Frame(.02);
  World::Frame(.02);
  Spark* same = first.get();
  for (auto& one : sparks.GetList()) one->Remove();  // removing them doesn't change this copy of the list
  EXPECT_FALSE(first) << "references to returned objects are null";
  EXPECT_TRUE(sparks.GetList().empty());
  Ref<Spark> again = sparks.Create("spark");
  EXPECT_EQ(again.get(), same);
  EXPECT_FALSE(first);
  World::Frame(.02);
  EXPECT_EQ(again->ran, "awake init start active remove init active ");
  EXPECT_FALSE(sparks.Create("nothing"));
  EXPECT_NE(sparks.Create("spark", &scenes->object()).get(), second.get()) << "it has another parent";
  sparks.Clear();
  World::Frame(.02);
  EXPECT_FALSE(again);
  EXPECT_EQ(Faults::All(), std::vector<std::string>());
}
