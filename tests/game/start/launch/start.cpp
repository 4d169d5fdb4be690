#include <gtest/gtest.h>
#include <zip.h>

#include <filesystem>

#include "engine/app/app.h"
#include "engine/app/browser.h"
#include "engine/app/settings.h"
#include "game/common/data/language.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/texts.h"
#include "game/common/ui/ui_manager.h"
#include "game/start/launch/core.h"
#include "game/start/launch/pda_manager.h"
#include "game/start/launch/texts.h"
#include "online_game.h"

// A store with one asset pack, in a folder of this process.
struct Packs {
  static inline const std::string folder =
      std::filesystem::temp_directory_path() / ("saltyard-packs-" + std::to_string(getpid()));
  Packs() {
    std::filesystem::create_directories(folder);
    zip_t* zip = zip_open((folder + "/extra.zip").c_str(), ZIP_CREATE, nullptr);
    zip_file_add(zip, "assets/loads/extra/note.txt", zip_source_buffer(zip, "hello", 5, 0), 0);
    zip_close(zip);
  }
  ~Packs() { std::filesystem::remove_all(folder); }
};

// Whatever keeps the game from starting, the player is told, and the only button quits.
struct Obstacle {
  const char* name;
  StartOptions begin;
  std::string says;
  const char* presses = "";  // button to press first
  const char* opens = "";    // in the browser, when the game quits
  const char* ends = "OK";   // the button that quits
};
std::ostream& operator<<(std::ostream& out, const Obstacle& obstacle) { return out << obstacle.name; }

struct FailedStart : testing::TestWithParam<Obstacle> {};
TEST_P(FailedStart, IsExplainedAndQuitsTheGame) {
  const Obstacle& obstacle = GetParam();
  Packs packs;
  OnlineGame game(obstacle.begin);
  if (*obstacle.presses) game.Do(std::string("press ") + obstacle.presses);
  EXPECT_TRUE(game.ShowsText(obstacle.says));
  EXPECT_FALSE(Application::IsQuitting());
  game.Do("press [\"" + std::string(obstacle.ends) + "\"]");
  EXPECT_TRUE(game.Until([] { return Application::IsQuitting(); }, 5));
  EXPECT_EQ(Browser::LastAddress(), obstacle.opens);
}
static StartOptions WithPack(const std::string& trouble) {
  return {.set = {"packs=" + Packs::folder, "pack_trouble=extra:" + trouble}, .first = "[\"DOWNLOAD\"]"};
}
static const Obstacle obstacles[] = {
    {"NoServer", {.fault = "manager:refuse", .first = "TextUI"}, "Couldn't load the server information"},
    {"SilentServer", {.fault = "manager:silent", .first = "TextUI"}, "Couldn't load the server information"},
    {"OldVersion",
     {.managerLine = "22,x,True,,,", .first = "TextUI"},
     "new version",
     "",
     "https://saltyard.example/store"},
    {"Closed", {.managerLine = "21,x,no,Back soon,till 6,", .first = "InspectionUI"}, "till 6", "", "", "QUIT GAME"},
    {"PackFails", WithPack("NetworkError"), "check your internet connection", "[\"DOWNLOAD\"]"},
    {"PackFailsOtherwise", WithPack("AppNotOwned"), "Please restart the game. [13]", "[\"DOWNLOAD\"]"},
};
INSTANTIATE_TEST_SUITE_P(Because, FailedStart, testing::ValuesIn(obstacles),
                         [](auto& info) { return std::string(info.param.name); });

// A careless edit must not lock all players out.
TEST(ManagerFile, IsParsedLeniently) {
  const struct {
    const char* text;
    int version;
    bool access;
    const char* notice;
  } cases[] = {
      {"Android,21,x,True,hello,till 6,", 21, true, "hello"},
      {"\xEF\xBB\xBF"
       "Android, 22 ,x, TRUE ,,\r\niPhone,30,x,False,,,",
       22, true, ""},
      {"Android,1,x,False,old,,\n\nAndroid,new,x,true,now,,\nAndroid,50", 0, true, "now"},
      {"Android,21,x,yes,,,", 21, false, ""},
      {"android,21,x,True,,,", 0, false, ""},
      {"", 0, false, ""},
  };
  for (auto& c : cases) {
    const ClientData data = ClientData::Read(c.text, "Android");
    EXPECT_EQ(data.Version, c.version) << c.text;
    EXPECT_EQ(data.Access, c.access) << c.text;
    EXPECT_EQ(data.NoticeText, c.notice) << c.text;
  }
}

// Without texts the player can't be told anything, so the log has the reason.
TEST(Start, StopsWithoutTexts) {
  Content::Open(TEST_FOLDER "/pools");
  TLanguageManager::Use(nullptr);
  World::Make("start")->Add(*Type::Find("AppInitializer"));
  for (int i = 0; i < 10; ++i) World::Frame(.02);
  ASSERT_EQ(Faults::All().size(), 1u);
  EXPECT_NE(Faults::All()[0].find("no language table"), std::string::npos) << Faults::All()[0];
  EXPECT_FALSE(UIManager::instance);
}
TEST(Start, RetriesTheManagerFile) {
  OnlineGame game({.fault = "manager:silent", .first = ""});
  game.Do("wait 3300");  // during the fifth of six attempts, each with a timeout of ten seconds and a pause
  EXPECT_TRUE(game.servers.Break("manager:none"));
  game.Do("expect LoginUI 15");
}
TEST(Start, ShowsItsProgress) {
  OnlineGame game({.fault = "manager:silent", .first = ""});
  EXPECT_TRUE(game.ShowsText("Loading"));
  EXPECT_TRUE(game.ShowsText("check your internet connection")) << "during the retries";
  EXPECT_EQ(game.Message(), "");
  game.Do("key back");
  EXPECT_EQ(game.Message(), GetText(Texts::wantToQuit));
  game.Do("key back");
  EXPECT_EQ(game.Message(), "");
}
// The loading screen is still open behind the message.
TEST(Start, HandlesTheBackKeyAfterAReturnToTheTitle) {
  OnlineGame game;
  Settings::Set("session_port", "1");  // nothing listens there
  LoadSceneManager::instance->LoadScene(eSceneType::Title);
  EXPECT_TRUE(game.ShowsText("ErrorCode 02"));
  game.Do("key back");
  EXPECT_EQ(game.Message(), "");
}
TEST(Start, ShowsTheMaintenanceNoticeAfterAReturnToTheTitle) {
  OnlineGame game({.managerLine = "21,x,no,Back soon,till 6,", .first = "InspectionUI"});
  LoadSceneManager::instance->LoadScene(eSceneType::Title);
  game.Do("wait 30\nexpect InspectionUI 30");
  EXPECT_FALSE(UIManager::IsOpen(ScreenName{"LoadingUI"}));
}
TEST(Start, CanBeCancelledAtAnyMoment) {
  for (int frames = 1; frames < 10; ++frames) {
    SCOPED_TRACE(frames);
    OnlineGame game({.first = ""});
    game.Do("wait " + std::to_string(frames));
    Application::Quit();
    App::Frame();
  }
}
TEST(Start, QuitsWithoutPermissions) {
  OnlineGame game({.set = {"permissions=refused"}, .first = ""});
  EXPECT_TRUE(game.Until([] { return Application::IsQuitting(); }, 5));
}
TEST(Start, WaitsForPermissionsAndThePhone) {
  OnlineGame game({.set = {"permissions=granted", "platform_delay=5"}});
  EXPECT_GT(Time::now, 5);
}

TEST(Start, DownloadsPacksOnce) {
  Packs packs;
  OnlineGame game(WithPack("WaitingForWifi"));
  EXPECT_TRUE(game.ShowsText("byte"));
  game.Do("press [\"DOWNLOAD\"]\nexpect LoginUI 10");
  EXPECT_EQ(AssetCache::Load<TextAsset>("extra/note")->text, "hello");
  game.ReturnToTitle();
  game.Do("wait 10");
  std::filesystem::resize_file(AssetDelivery::FileOf("extra"), 10);  // as by a full disk
  LoadSceneManager::instance->LoadScene(eSceneType::Title);
  game.Do("expect [\"DOWNLOAD\"] 20");
}

TEST(Start, LeavesNoPartialDownloadOnAFullDisk) {
  Packs packs;
  OnlineGame game(WithPack(""));
  const std::filesystem::path partial = AssetDelivery::FileOf("extra") + ".part";
  std::filesystem::create_directories(partial.parent_path());
  std::filesystem::create_symlink("/dev/full", partial);
  game.Do("press [\"DOWNLOAD\"]");
  EXPECT_TRUE(game.ShowsText(GetText(Texts::diskFull)));
  EXPECT_FALSE(std::filesystem::is_symlink(partial));
}

TEST(Start, WaitsForTheStore) {
  Packs packs;
  StartOptions begin = WithPack("NoAnswer");
  begin.first = "DownloadUI";
  OnlineGame game(begin);
  EXPECT_TRUE(game.ShowsText(GetText(Texts::downloadFailed)));
  game.Do("key back");
  EXPECT_EQ(game.Message(), GetText(Texts::wantToQuit));
  game.Do("key back");
  Settings::Set("pack_trouble", "");
  game.Do("expect [\"DOWNLOAD\"] 10\npress [\"DOWNLOAD\"]\nexpect LoginUI 10");
}

// The game does without a pack that the store doesn't have, but loads those before it.
TEST(Start, ContinuesWithoutAnUnavailablePack) {
  Packs packs;
  std::filesystem::copy_file(Packs::folder + "/extra.zip", Packs::folder + "/another.zip");
  OnlineGame game(WithPack("BundleUnavailable"));
  game.Do("press [\"DOWNLOAD\"]");
  EXPECT_TRUE(game.ShowsText("Failed [2/2]")) << "until the next attempt";
  game.Do("expect LoginUI 20");
  EXPECT_FALSE(Content::HasPack("extra"));
  EXPECT_TRUE(Content::HasPack("another"));
}

TEST(PackSizes, AreReadable) {
  constexpr int64_t mega = 1 << 20, giga = 1 << 30;
  const std::pair<int64_t, const char*> cases[] = {{-1, "0byte"},         {1024, "1,024byte"},    {2047, "1K"},
                                                   {mega, "1,024K"},      {mega * 3 / 2, "1.5M"}, {giga, "1,024M"},
                                                   {giga * 5 / 2, "2.5G"}};
  for (auto& [bytes, text] : cases) EXPECT_EQ(PDAManager::GetDownloadSizeString(bytes), text);
}
