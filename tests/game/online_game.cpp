#include "online_game.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <sstream>

#include "engine/app/app.h"
#include "engine/app/clock.h"
#include "engine/app/console.h"
#include "engine/app/options.h"
#include "engine/app/preferences.h"
#include "engine/app/scenes.h"
#include "engine/core/log.h"
#include "engine/web/web.h"
#include "game/common/data/game_optione.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/message_boxes.h"
#include "game/match/characters/in_game_send.h"

using namespace engine;

// Without this, SDL turns SIGTERM, as sent by `timeout`, into a request to quit the game. The test process would go on,
// and all later tests would fail.
[[maybe_unused]] static const int endsOnSignals = setenv("SDL_NO_SIGNAL_HANDLERS", "1", 1);

std::filesystem::path DataFolder() {
  return std::filesystem::temp_directory_path() / ("saltyard-test-" + std::to_string(getpid()));
}

static servers::Options ServersFor(const StartOptions& begin) {
  auto options = servers::Options::ForTests(CONTENT_FOLDER);
  if (!begin.managerLine.empty()) options.managerLine = begin.managerLine;
  options.delay = std::max(0., begin.delay - Clock::step / 2);  // rounding must not decide which frame receives it
  options.date = begin.date;
  return options;
}

void ShowTitle(const StartOptions& begin, const std::string& certificate) {
  Log::Quiet(true);
  std::filesystem::remove_all(DataFolder());  // may be left over from a killed test
  Options options;
  options.content = CONTENT_FOLDER;
  options.data = DataFolder();
  options.headless = true;
  options.device = begin.device;
  options.size = begin.size;
  options.set = begin.set;
  App::Begin({"Saltyard", "Title"}, options);
  Game_Optione::Load();
  Web::Trust(certificate);
  Preferences::SetText("ServiceCheck", "TRUE");
  Preferences::SetInt("EventItemOpenCheck", 0);  // no offers on the home screen
  Preferences::SetInt("EventItemOpenDate", 99991231);
  Scenes::Show("Title");
}

OnlineGame::OnlineGame(const StartOptions& begin) : servers(ServersFor(begin)) {
  if (!begin.fault.empty()) EXPECT_TRUE(servers.Break(begin.fault));
  UIManager::DestroyAll();  // removes what earlier tests have left
  World::Reset();
  InGameSend::ReadyToSend = false;
  Content::Clear();
  Console::Run("log");
  UIManager::Screen_Width = -1;
  Clock::UseSteps(begin.frameLength);
  // The servers receive the last frame's requests before their time advances. Otherwise it would depend on the machine
  // in which frame a delayed reply arrives.
  (begin.delay > 0 ? Clock::OnIdleStep : Clock::OnStep)(
      [this](double seconds) { return servers.Advance(seconds) || Web::PendingCount() > 0; });
  Clock::WaitFor("servers", [this] {
    const auto now = servers.GetActivity();
    return !now.idle || Web::PendingCount() > now.heldWebRequests;
  });
  StartOptions withServers = begin;
  for (auto& [name, value] : servers.ClientSettings())
    withServers.set.insert(withServers.set.begin(), name + "=" + value);
  ShowTitle(withServers, servers.TrustedCertificate());
  if (*begin.first) Do("expect " + std::string(begin.first) + " 100");
}
OnlineGame::~OnlineGame() {
  EXPECT_EQ(Faults::All(), std::vector<std::string>());
  EXPECT_EQ(ContentErrors::All(), std::vector<std::string>());
  App::End();
  NetContent::onReceived = nullptr;
  std::filesystem::remove_all(DataFolder());
}

void OnlineGame::Do(const std::string& commands) {
  std::istringstream lines(commands);
  for (std::string line; std::getline(lines, line);)
    if (std::string answer = Console::Run(line); answer != "ok") ADD_FAILURE() << line << ": " << answer;
}

bool OnlineGame::ShowsText(const std::string& text) {
  const bool isShown = Until(
      [&] {
        bool shown = false;
        World::Root().Each<Label>([&](Label& label) { shown = shown || label.text.find(text) != text.npos; }, false);
        return shown;
      },
      30);
  Do("wait 1");  // routines that wait for a reply continue in the next frame at the latest
  return isShown;
}
std::string OnlineGame::Message() {
  return UIManager::IsOpen<TextUI>() ? UIManager::GetUI<TextUI>(false)->text->text : std::string();
}
void OnlineGame::CloseMessage() { UIManager::GetUI<TextUI>(false)->Onclick_OK(); }
void OnlineGame::ReturnToTitle() {
  GameNet::Instance()->TCP.Disconnect();
  LoadSceneManager::instance->LoadScene(eSceneType::Title);
  Do("expect LoginUI 20");
}

void OnlineGame::EndFault(const std::string& fault) { servers.Break(fault.substr(0, fault.find(':')) + ":none"); }

void OnlineGame::SignIn(const std::string& name, const std::string& password) {
  const bool asked = Console::Run("expect VNH_ID 0") == "ok";  // after a failed sign-in
  if (!asked) Do("press varnID_Login_button");
  Do("type VNH_ID " + name + "\ntype VNH_PASSWARD " + password + "\npress sign_in");
}
void OnlineGame::Start() { Do("expect platform_login_start_button 5\npress platform_login_start_button"); }
void OnlineGame::EnterLobby(const std::string& name) {
  SignIn(name);
  Start();
  Do("expect Lobby_MainUI 20");
}
void OnlineGame::ReturnFromMatch() {
  UserInfo::Room().success_played_game = true;
  LoadSceneManager::instance->LoadScene(eSceneType::Lobby);
}
