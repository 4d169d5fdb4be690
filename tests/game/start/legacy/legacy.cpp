#include <gtest/gtest.h>
#include <unistd.h>
#include <zip.h>

#include <filesystem>
#include <fstream>

#include "engine/app/clock.h"
#include "engine/app/console.h"
#include "engine/render/pictures/picture.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/people/user_profile_ui.h"
#include "game/start/legacy/asset_bundle_manager.h"
#include "game/start/legacy/trials.h"
#include "game/start/legacy/xml_tables.h"
#include "game/start/sign_in/login_ui.h"
#include "online_game.h"
#include "servers/accounts/accounts.h"
#include "servers/base/tls.h"
#include "servers/base/web_server.h"

struct DownloadUI;

using namespace XmlParser;

namespace {

struct TemporaryFolder : std::filesystem::path {
  TemporaryFolder() : path(std::filesystem::temp_directory_path() / fmt::format("saltyard-legacy-{}", getpid())) {
    std::filesystem::create_directories(*this);
  }
  ~TemporaryFolder() { std::filesystem::remove_all(*this); }
};

// A bundle with one asset.
std::string Bundle(const std::string& name, const std::string& text) {
  const TemporaryFolder folder;
  zip_t* zip = zip_open((folder / "one").c_str(), ZIP_CREATE, nullptr);
  zip_file_add(zip, name.c_str(), zip_source_buffer(zip, text.data(), text.size(), 0), 0);
  zip_close(zip);
  std::ifstream in(folder / "one", std::ios::binary);
  return {std::istreambuf_iterator<char>(in), {}};
}

}  // namespace

TEST(Legacy, XmlTableValuesAreConvertedLeniently) {
  const struct {
    const char* text;
    float number;
    int whole;
    bool yes;
    size_t numbers, texts;
  } cases[] = {{"1.5;2;3", 1.5f, 1, true, 3, 3},
               {"a;2", 0, 0, true, 0, 2},
               {"False", 0, 0, false, 0, 1},
               {"yes", 0, 0, true, 0, 1},
               {"", 0, 0, false, 0, 0},
               {"9e20;", 0, 0, true, 0, 2},
               {"-9e20", -9e20f, INT32_MIN, true, 1, 1}};
  for (auto& one : cases) {
    const XmlElement value{one.text};
    EXPECT_EQ(value.GetFloat(), one.number) << one.text;
    EXPECT_EQ(value.GetInt(), one.whole) << one.text;
    EXPECT_EQ(value.GetBool(), one.yes) << one.text;
    EXPECT_EQ(value.GetFloatValues().size(), one.numbers) << one.text;
    EXPECT_EQ(value.GetStringValues().size(), one.texts) << one.text;
  }
}

TEST(Legacy, XmlTablesKeepTheRowsBeforeAnError) {
  XmlDocument table;
  EXPECT_FALSE(table.Process_Parse(
      "<a><Node><ID>7</ID><name>Gull</name><damage>12.5</damage></Node>"
      "<b><Node><name>no number</name></Node><Node><ID>-3</ID></Node></b>"
      "<Node><ID>8</ID></Node><Node><ID>7</ID><name>twice</name></Node><Node><ID>9</ID></Node></a>"));
  EXPECT_EQ(table.GetList.Size(), 2u);
  EXPECT_EQ(table.GetXmlElement(7, "name").GetString, "Gull");
  EXPECT_EQ(table.GetXmlElement(7, "colour").GetString, "");
  EXPECT_EQ(LoadWeaponFromXMLTable(table)[0].damage, 12.5f);
  EXPECT_FALSE(XmlDocument().Process_Parse("no table"));
}

TEST(Legacy, XmlTablesAreReadFromTheContent) {
  Clock::UseSteps();
  const TemporaryFolder content;
  std::filesystem::create_directory(content / "XML");
  std::ofstream(content / "XML/WeaponTable.txt") << "<a><Node><ID>7</ID><name>Gull</name></Node></a>";
  Content::Open(content);
  for (auto load : {&XmlDocument::Load, &XmlDocument::LoadAsync})
    for (const char* name : {"WeaponTable", "PartsTable"}) {
      const bool exists = name[0] == 'W';
      XmlDocument table;
      table.GetList.Add(1, {});
      std::optional<bool> isLoaded;
      XmlManager::Instance()->Run((table.*load)(name, [&](bool success) { isLoaded = success; }));
      for (int i = 0; i < 3; ++i) World::Frame(.02);
      EXPECT_EQ(isLoaded, exists) << name;
      EXPECT_EQ(table.GetList.Size(), size_t(exists)) << name;
      EXPECT_EQ(table.GetXmlElement(7, "name").GetString, exists ? "Gull" : "");
    }
  AssetCache::DropUnused();
}

TEST(Legacy, DetectsATargetAtTheCentreOfTheView) {
  const std::pair<glm::vec3, bool> cases[] = {
      {{0, -1, 5}, true}, {{0, 1, 5}, false}, {{3, -1, 5}, false}, {{0, -1, -5}, false}};
  for (auto& [thing, isIn] : cases)
    EXPECT_EQ(varnidSDKPlugin({}, thing).inTarget, isIn) << thing.x << thing.y << thing.z;
  EXPECT_EQ(varnidSDKPlugin({}, {0, -1, 5}).corners[0], "90.0 : 90.0");
}

TEST(Legacy, NewBundlesAreDownloadedAndUsed) {
  OnlineGame game;
  servers::Network network(servers::Network::Time::Real);
  const servers::Authority authority("127.0.0.1", "");
  const servers::SimulatedFaults faults;
  servers::WebServer web(network, authority, faults);
  int fetched = 0;
  const std::string menu = Bundle("menu.txt", "new menu");
  std::string scene = Bundle("Pier.xml", "<Panel/>");
  const std::string bundleSizes = fmt::format("ui/menu.txt:{}\nscene/pier.xml:{}\n", menu.size(), scene.size());
  std::string list = "ui/menu.txt:1 scene/pier.xml\nScene/Pier.xml:1\n../../evil:1\n/etc/evil:1\n";
  web.On("/p/Android", "", "", [&](auto&) { return servers::WebAnswer{list}; });
  web.On("/p/customData.txt", "", "", [&](auto&) { return servers::WebAnswer{bundleSizes}; });
  web.On("/p/ui/menu.txt", "", "", [&](auto&) { return ++fetched, servers::WebAnswer{menu}; });
  web.On("/p/scene/pier.xml", "", "", [&](auto&) { return ++fetched, servers::WebAnswer{scene}; });
  const std::string address = fmt::format("https://127.0.0.1:{}/p/Android", web.Listen("127.0.0.1", 0));
  network.Start();
  Web::Trust(authority.Certificate());
  const auto expect = [&](const std::string& command, const std::string& state) {
    Console::Run("old patch " + command);
    EXPECT_TRUE(game.Until([&] { return AssetBundleManager::Instance()->Status() == state; }))
        << AssetBundleManager::Instance()->Status();
  };
  Ref<UIBase> login = UIManager::GetOpen<LoginUI>();
  EXPECT_TRUE(login);
  expect(address, "2 bundles, 0 MB");
  EXPECT_TRUE(game.ShowsText("0/MB"));
  const std::string download = "press Popup_ReadyTextUI/[\"DOWNLOAD\"]\n";
  game.Do(download + "expect DownloadUI 1");
  EXPECT_TRUE(game.ShowsText("50.00 %"));
  expect("", "complete");
  EXPECT_FALSE(UIManager::IsOpen<DownloadUI>());
  EXPECT_EQ(fetched, 2);
  EXPECT_FALSE(login) << "replaced by a new one";
  game.Do("expect LoginUI/varnID_Login_button 1");
  login = UIManager::GetOpen<LoginUI>();
  expect(address, "0 bundles, 0 MB");
  game.Do("wait 10");
  EXPECT_FALSE(login) << "replaced again";

  const Ref<AssetBundleManager> bundles = AssetBundleManager::Instance();
  EXPECT_EQ(bundles->Load<TextAsset>("UI/Menu")->text, "new menu");
  EXPECT_FALSE(bundles->Load<Picture>("UI/Menu")) << "another type";
  EXPECT_TRUE(bundles->Load<TextAsset>("CSV/Language")) << "built-in";
  EXPECT_EQ(bundles->LoadAllAsset<TextAsset>("UI").size(), 1u);
  bundles->UnloadListLoad();
  EXPECT_TRUE(bundles->LoadedAssetBundle("scene/pier.xml")) << "the menu depends on it";
  const std::pair<const char*, const char*> commands[] = {{"load TextAsset UI/Nothing", "missing"},
                                                          {"file UI/Menu.txt", "found"},
                                                          {"file ../settings", "missing"},
                                                          {"size 3500000", "3.0/MB"},
                                                          {"scene Quay", "missing"},
                                                          {"scene Pier", "found"}};
  for (auto [command, answer] : commands)
    EXPECT_EQ(Console::Run(std::string("old patch ") + command), std::string(answer) + "\nok") << command;
  EXPECT_TRUE(game.Until([] { return World::Scene()->name == "Pier"; }));

  list = "ui/menu.txt:1 scene/pier.xml\nscene/pier.xml:2\n";
  scene += "too long";
  expect(address, "1 bundles, 0 MB");
  game.Do(download);
  expect("", "scene/pier.xml could not be downloaded");
  expect(address, "1 bundles, 0 MB");
  network.Stop();
}

TEST(Legacy, IsAvailableInTheConsole) {
  OnlineGame game;
  EXPECT_EQ(Console::Run("old version 245.123.1.5"), "245.123\nok");
  EXPECT_EQ(Console::Run("old version 7"), "7\nok");
  EXPECT_EQ(Console::Run("old order").substr(0, 13), "31 15 41 1 2 ");
  for (const char* key : {"$$1867$$8", "{\"index\":1867,\"args\":[8]}"})
    EXPECT_EQ(Console::Run(std::string("old text ") + key), UIUtil::GetLanguageText(1867, {"8"}) + "\nok") << key;
  EXPECT_EQ(Console::Run("old text $$seven"), "$$seven\nok");
  EXPECT_EQ(Console::Run("old patch load Picture Images/Flag/Flag_1.png"), "found\nok");
  for (const char* button : {"google_login_button", "facebook_login_button"})
    EXPECT_EQ(Console::Run(std::string("old script ") + button), "google_login_button\nok") << "the first one stays";
  EXPECT_EQ(Console::Run("old script"), "none\nok");
  EXPECT_EQ(Console::Run("old cipher 0123456789abcdef Hello"), "20cff95086c35d686e3f3d9914ac9271\nHello\nok");
  game.Do("old config\nwait 1");
  EXPECT_NE(Console::Run("log").find("android_latest_version: 1.0"), std::string::npos);
  game.Do("old notice First; Second");
  EXPECT_TRUE(game.ShowsText("Second"));
  game.Do("press Popup_Notice/close");
  const std::string table = "old table WeaponTable 7 name";
  EXPECT_EQ(Console::Run(table), "they are being read; ask again\nok");
  EXPECT_TRUE(game.Until([&] { return Console::Run(table) == "ok"; })) << "a missing table reads as empty";
  game.Do("old plugin\nexpect AccountWindow/yes 2\nwait 200\ntype AccountWindow/account sam\npress AccountWindow/yes");
  EXPECT_TRUE(game.ShowsText("loginSuccedsam"));
}

TEST(Legacy, AProfileCardByNumberIsTheUsualOne) {
  OnlineGame game;
  game.servers.Change("veteran", [](auto& account) {
    XQ_CHARACTER& played = account.characters.characters[0];
    played.win = 3, played.kill = 5, played.death = 2;
  });
  game.EnterLobby("veteran");
  const auto read = [&] {
    game.Do("expect Popup_UserProfileUI 5");
    const auto card = UIManager::GetOpen<Popup_UserProfileUI>();
    std::string text;
    for (auto& label : {card->userNickText, card->userClanText, card->userCharacterText, card->userIntergration[0],
                        card->userIntergration[2], card->userIntergration[4], card->userIntergration[5],
                        card->userIntergration[6], card->weaponSlotText[0].mainWeaponText})
      text += label->text + "|";
    card->object().Each<EquipItemObj>([&](auto& cloth) { text += cloth.itemName->text + "|"; });
    card->OnClose();
    return text;
  };
  ShowProfile("Veteran");
  const std::string usual = read();
  game.Do("old card");
  EXPECT_EQ(read(), usual);
  EXPECT_NE(usual.find("|3|2.50|"), usual.npos) << usual;
}
