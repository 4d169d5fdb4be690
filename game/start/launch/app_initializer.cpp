// Startup, from the launch to the login screen. It runs again at each return to the title.
#include "engine/app/browser.h"
#include "engine/app/frame_budget.h"
#include "engine/app/settings.h"
#include "engine/web/web.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/game_optione.h"
#include "game/common/data/texts.h"
#include "game/common/network/game_net.h"
#include "game/common/network/lost_connection.h"
#include "game/common/platform/analytics.h"
#include "game/common/platform/android_plugin_callback.h"
#include "game/common/platform/firebase_script.h"
#include "game/common/platform/quit.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/message_boxes.h"
#include "game/match/controls/input_manager.h"
#include "game/start/launch/core.h"
#include "game/start/launch/pda_manager.h"
#include "game/start/launch/texts.h"
#include "game/start/launch/title_screens.h"
#include "game/start/sign_in/login_ui.h"
#include "game/start/sign_in/network_title.h"

struct DownloadUI;

static const Setting managerUrl{"manager_url", "https://127.0.0.1:27932/ManagerFile.txt",
                                "file with the required version and the maintenance notice"};
static const Setting storePage{"store_page", "https://saltyard.example/store", "page with the newest version"};

struct AppInitializer : Component {
  Ref<Network_Title> networkTitle;
  Asset<Template> yard;  // the scene behind the title
  void Created() override { Analytics::LogEvent("g_app_launch", {{"time", Analytics::Now()}}); }
  void Started() override { Run(Process()); }

 private:
  WebRequest managerFile;  // first attempt, started early
  Routine Process();
  Routine ShowYard();
  // Each returns whether startup can go on. If not, the player has been told why.
  RoutineOf<bool> PreProcessor();
  RoutineOf<bool> Check_Permission();
  RoutineOf<bool> Load_ClientManagerFile();
  RoutineOf<bool> Check_Version();
  RoutineOf<bool> Check_Bundle();
  RoutineOf<bool> Check_ServerAccess();
  RoutineOf<bool> Check_3rd_party();
  RoutineOf<bool> OpenLoginUI();
  bool QuitWithMessage(Text title, Text text);
};
COMPONENT(AppInitializer, Component, networkTitle, yard)

Routine AppInitializer::Process() {
  using Step = RoutineOf<bool> (AppInitializer::*)();
  using A = AppInitializer;
  for (Step step : std::initializer_list<Step>{&A::PreProcessor, &A::Check_Permission, &A::Load_ClientManagerFile,
                                               &A::Check_Version, &A::Check_Bundle, &A::Check_ServerAccess,
                                               &A::Check_3rd_party, &A::OpenLoginUI})
    if (!co_await (this->*step)()) co_return UIManager::CloseUI<LoadingUI>();  // open after a return to the title
}
// The yard's characters are created while frames have time to spare. They appear after the sign-in, because their first
// frame takes long.
Routine AppInitializer::ShowYard() {
  co_await Frames(6);  // shows the title first
  Template::IncrementalBuild making(yard);
  for (FrameBudget share; making.Progress() < 1; co_await share) making.Continue(0);
  co_await Until([] {
    const auto title = UIManager::GetOpen<TitleUI>();
    return title && !title->IsAlone();
  });
  making.Take()->SetParent(&object());
}
bool AppInitializer::QuitWithMessage(Text title, Text text) {
  OpenTextUI(title, text, TextUIType::Netwrok, [](bool) { SignOutAndQuit(); });
  return false;
}

RoutineOf<bool> AppInitializer::PreProcessor() {
  CSVManager::Instance().ReadAllCsv();
  TLanguageManager::Init();
  Game_Optione::DoGameSound(Game_Optione::gameSoundValue);
  Game_Optione::DoTexture_Filter_Quilty();
  InputManager::Load("Core/InputManager");
  if (!UIManager::instance) {
    Template::Load("Core/Canvas")->Make(&World::Root());
    UIManager::SetCanvas();
    UIManager::SetResolution();
    co_await NextFrame();  // the first one with the new size
  }
  UIManager::OpenUI<TitleUI>();
  Run(ShowYard());
  co_return true;
}

RoutineOf<bool> AppInitializer::Check_Permission() {
  co_await NextFrame();  // shows the title before the system's dialog
  std::optional<bool> granted;
  AndroidPluginCallback::Instance()->U2P_RequestPermission(WhileAlive(this, [&](bool yes) { granted = yes; }));
  co_await Until([&] { return granted.has_value(); });
  Analytics::LogEvent("g_permission",
                      {{"permission_id", "WRITE_EXTERNAL_STORAGE. READ_EXTERNAL_STORAGE. READ_PHONE_STATE"},
                       {"allow", *granted ? "True" : "False"}});
  if (*granted) managerFile = Web::Get(managerUrl.Text());
  co_await Frames(5);  // waits until the dialog has disappeared
  if (!*granted) SignOutAndQuit();
  co_return *granted;
}

static void ShowState(int text) {
  if (const auto title = UIManager::GetOpen<TitleUI>()) title->state->SetText(GetText(text));
}
RoutineOf<bool> AppInitializer::Load_ClientManagerFile() {
  constexpr double timeout = 10, pause = 3;  // seconds; restarting servers are back before the last attempt
  for (int attempt = 0; attempt < 6; ++attempt) {
    WebRequest request = attempt ? Web::Get(managerUrl.Text()) : std::move(managerFile);
    const double deadline = Time::realNow + timeout;
    co_await Until([&] { return request.IsDone() || Time::realNow > deadline; });
    if (!request.IsDone() || request.Failed()) {
      ShowState(Texts::noServerInformation);
      UIManager::CloseUI<LoadingUI>();  // it would hide the message after a return to the title
      co_await Seconds(pause);
      continue;
    }
    ShowState(Texts::loading);
    Core::instance->android = ClientData::Read(request.Text(), "Android");
    co_return true;
  }
  co_return QuitWithMessage(Texts::cannotStart, Texts::noServerInformation);
}

RoutineOf<bool> AppInitializer::Check_Version() {
  constexpr int version = 21;
  if (version >= Core::Android().Version) co_return true;
  OpenTextUI(Texts::cannotStart, Texts::newVersion, TextUIType::Netwrok, [](bool) {
    Browser::Open(storePage.Text());
    SignOutAndQuit();
  });
  co_return false;
}

static Text Describe(PADError error) {
  using enum PADError;
  constexpr std::pair<PADError, int> known[] = {
      {AppUnavailable, Texts::deviceUnfit},   {NetworkError, Texts::downloadFailed},
      {InsufficientStorage, Texts::diskFull}, {AssetBundleLoadingError, Texts::filesDamaged},
      {Canceled, Texts::downloadCanceled},    {InternalError, Texts::downloadBroken},
      {PlayStoreNotFound, Texts::noStore}};
  for (auto [one, text] : known)
    if (one == error) return text;
  return GetText(Texts::filesNotLoaded) + fmt::format(" [{}]", int(error));
}
RoutineOf<bool> AppInitializer::Check_Bundle() {
  const PADError result = co_await PDAManager::Instance()->Test_AssetPackDownload();
  UIManager::CloseUI<DownloadUI>();
  if (result == PADError::NoError || result == PADError::BundleUnavailable) co_return true;
  PDAManager::Instance()->ReportFailure(result);
  co_return QuitWithMessage("Error", Describe(result));
}

RoutineOf<bool> AppInitializer::Check_ServerAccess() {
  const bool open = Core::Android().Access;
  if (!open) UIManager::OpenUI<InspectionUI>();
  co_return open;
}

RoutineOf<bool> AppInitializer::Check_3rd_party() {
  networkTitle->Initialize();
  const NetContent& server = GameNet::Instance()->TCP;
  co_await Until([&] { return networkTitle->IsConnected() || server.IsClosedByServer(); });
  if (server.IsClosedByServer()) SessionErrorChecker::InputErrorMsg(ConnectionLoss::ClosedByServer);
  co_return networkTitle->IsConnected();
}

RoutineOf<bool> AppInitializer::OpenLoginUI() {
  co_await Until([] { return FirebaseScript::Instance()->CF; });
  UIManager::OpenUI<LoginUI>();
  co_return true;
}
