// From the start to the login screen; again at each return to the title.
#include "engine/app/settings.h"
#include "engine/web/web.h"
#include "game/frame/core.h"
#include "game/frame/csv_manager.h"
#include "game/frame/game_optione.h"
#include "game/frame/load_scene_manager.h"
#include "game/network/login_ui.h"
#include "game/network/network_title.h"
#include "game/platform/quit.h"
#include "game/ui/message_boxes.h"
#include "game/ui/title_screens.h"

static const Setting managerUrl{"manager_url", "https://127.0.0.1:27932/ManagerFile.txt",
                                "says which versions may play, and when nobody may"};

struct AppInitializer : Component {
  Ref<Network_Title> networkTitle;
  void Started() override { Run(Process()); }

 private:
  Routine Process();
  Routine Load_ClientManagerFile(bool* loaded);
};
COMPONENT(AppInitializer, Component, networkTitle)

Routine AppInitializer::Process() {
  CSVManager::instance().ReadAllCsv();
  TLanguageManager::Init();
  Game_Optione::DoGameSound(Game_Optione::gameSoundValue);
  if (!UIManager::instance) {
    Template::Load("Core/Canvas")->Make(&World::Root());
    UIManager::SetResolution();
    co_await NextFrame();  // which has the new size
  }
  UIManager::OpenUI<TitleUI>();

  constexpr int version = 21;
  bool loaded = false;
  co_await Load_ClientManagerFile(&loaded);
  const ButtonCallback quit = [](bool) { SignOutAndQuit(); };
  if (!loaded) co_return OpenTextUI(1610, 2043, TextUIType::Netwrok, quit);
  if (version < Core::Android().Version) co_return OpenTextUI(1610, 1611, TextUIType::Netwrok, quit);
  if (!Core::Android().Access) co_return void(UIManager::OpenUI<InspectionUI>());

  networkTitle->Initialize();
  co_await Until([this] { return networkTitle->IsConnected(); });
  UIManager::OpenUI<LoginUI>();
}

Routine AppInitializer::Load_ClientManagerFile(bool* loaded) {
  for (int attempt = 0; attempt < 6 && !*loaded; ++attempt) {
    WebRequest request = Web::Get(Settings::Text("manager_url"));
    co_await Until([&] { return request.IsDone(); });
    *loaded = !request.Failed();
    if (*loaded) Core::android = ClientData::Read(request.Text(), "Android");
  }
}
