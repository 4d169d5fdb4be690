#include <fmt/ranges.h>

#include "engine/app/console.h"
#include "engine/core/text.h"
#include "engine/render/scene/camera.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/game_optione.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/network/lost_connection.h"
#include "game/common/platform/account_service.h"
#include "game/common/platform/asset_delivery.h"
#include "game/common/platform/firebase_script.h"
#include "game/common/platform/java_plugin.h"
#include "game/common/ui/message_boxes.h"
#include "game/common/ui/notice_list.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/flow/network_ingame.h"
#include "game/start/legacy/asset_bundle_manager.h"
#include "game/start/legacy/script_mgr.h"
#include "game/start/legacy/trials.h"
#include "game/start/legacy/xml_tables.h"
#include "game/start/sign_in/network_title.h"
#include "messages/match_rounds.h"
#include "messages/numbers.h"
#include "messages/rooms.h"

// Leftovers of earlier versions. Nothing in the game uses them.

namespace {

// A notice of the phone, and a sign-in.
struct VaridPlugin : MonoSingleTon<VaridPlugin> {
  void CallToast(const std::string& text) { JavaPlugin::ShowToastMessage(text); }
  Routine CallLogin() {
    const auto answer = AccountServices::Get().google.SignIn({});
    co_await Until([&] { return answer.IsReady(); });
    const bool isIn = answer->kind == AccountService::Answer::SignedIn;
    CallToast(isIn ? "loginSucced" + answer->id : "loginFailed");
  }
};
COMPONENT(VaridPlugin, Component)

struct LINE : MonoSingleTon<LINE> {};  // another way to sign in, which was never implemented
COMPONENT(LINE, Component)

std::string Table(std::string_view words) {  // TABLE ID LABEL
  long type = 0;
  const std::string table(NextPart(words, " ")), id(NextPart(words, " "));
  if (!TableOf(XmlParser::XmlManager::eType{}).Find(table, type)) throw std::runtime_error("there is no such table");
  const auto tables = XmlParser::XmlManager::Instance();
  if (!tables->IsComplete()) {
    tables->Initialize();
    return "they are being read; ask again";
  }
  return tables->GetXmlDoc(XmlParser::XmlManager::eType(type)).GetXmlElement(std::atoi(id.c_str()), words).GetString;
}
std::string Target(std::string_view words) {  // X Y Z
  glm::vec3 thing{0};
  const Ref<Camera> camera = Camera::Main();
  if (!ReadNumbers(words, &thing.x, 3) || !camera) throw std::runtime_error("expected a position, such as 0 1 5");
  const Object& eye = camera->object();
  const varnidSDKPlugin seen({eye.Position(), eye.Forward(), eye.Right(), eye.Up()}, thing);
  return fmt::format("{}\n{}", seen.inTarget ? "InTarget" : "OutTarget", fmt::join(seen.corners, "\n"));
}
Routine PreLoad(std::vector<AssetBundleManager::Asset_data> data) {
  co_await AssetBundleManager::Instance()->PreLoad(data, UIManager::ShowUI<LoadingUI>());
  UIManager::CloseUI<LoadingUI>();
}
// URL; load TYPE PATH; preload TYPE PATH; all; scene NAME; file NAME; size BYTES; local 1; empty = print the progress
std::string Patch(std::string_view words) {
  const auto bundles = AssetBundleManager::Instance();
  const std::string what(NextPart(words, " ")), rest(words), type(NextPart(words, " ")), path(words);
  const auto found = [](bool is) { return is ? "found" : "missing"; };
  if (what == "load") return found(bundles->Load({type, path}) != nullptr);
  if (what == "scene") return found(bundles->LoadSceneFromAssetBundle(rest));
  if (what == "file") return found(bundles->FileChecker(rest));
  if (what == "size") return AssetBundleManager::byteLenghCalcurator(ReadNumber<int64_t>(rest).value_or(0));
  if (what == "local") bundles->LocalBundleTestMode = rest == "1";
  else if (what == "all") bundles->LoadAll();
  else if (what == "preload") bundles->Run(PreLoad({{type, path}}));
  else if (!what.empty()) bundles->proc_check_assetBundle(what);
  return bundles->Status();
}
std::string Script(std::string_view name) {  // registers an object's button; empty = forget the registered one
  auto& scripts = ScriptMgr::Instance();
  if (name.empty()) scripts.Remove<Button>();
  else if (const Ref<Object> object = World::Find(name)) scripts.Add<Button>(*object);
  const Ref<Button> button = scripts.Get<Button>();
  return button ? button->object().name : "none";
}
// Downloads all asset packs without asking.
Routine DownloadAllPacks() {
  const std::vector<std::string> packs = AssetDelivery::Packs();
  size_t downloadCnt = 0;
  for (const std::string& pack : packs) {
    PackDownload download(pack);
    for (; !download.IsDone(); co_await NextFrame()) download.Continue();
    downloadCnt += download.Error() == PADError::NoError;
  }
  VaridPlugin::Instance()->CallToast(fmt::format("{} of {} asset packs", downloadCnt, packs.size()));
}
std::string Packs(std::string_view) {
  VaridPlugin::Instance()->Run(DownloadAllPacks());
  return "";
}
std::string Card(std::string_view number) {  // user id in the channel; empty = the player's own card
  Send(CharacterInfoCReq{ReadNumber<int32_t>(number).value_or(UserInfo::User().id)});
  return "";
}
std::string Death(std::string_view number) {  // user id in the match; empty = the player
  const uint16_t dead = ReadNumber<uint16_t>(number).value_or(UserInfo::GameID);
  if (InGameSend::ReadyToSend) InGameSend::Send(AllAroundReq{AllAround::Death{dead}});
  return "";
}
std::string Wins(std::string_view number) {
  Send(PlatformHighestKillCountReq{ReadNumber<uint8_t>(number).value_or(0)});
  return "";
}

int unanswered = 0;  // requests to the game server in a row
void OnReply(const PlatformLatencyCheckAck&) {
  Log::Detail("GameServer_LATENCY_CHECK_ACK");
  unanswered = 0;
}
const Handlers checkHandlers(Handlers::Match, {On<OnReply>()});
Routine CheckGameServer() {
  constexpr int maxUnanswered = 5;
  constexpr double interval = 2;
  for (unanswered = 0; unanswered < maxUnanswered; ++unanswered) {
    Send(PlatformLatencyCheckReq{});
    co_await Seconds(interval);
  }
  SessionErrorChecker::InputErrorMsg(ConnectionLoss::MatchTimeout);
  Network_Ingame::DisconnectDedicate();
}
std::string Check(std::string_view) {  // leaves the match when the game server hasn't replied for ten seconds
  const auto match = World::FindComponent<Network_Ingame>();
  if (match && !GameNet::Instance()->TCP.IsOffline()) match->Run(CheckGameServer());
  return "";
}

std::string Plugin(std::string_view) {
  VaridPlugin::Instance()->CallToast("Hello");
  VaridPlugin::Instance()->Run(VaridPlugin::Instance()->CallLogin());
  return "";
}
std::string Device(std::string_view) {
  return fmt::format("{} {} {}", JavaPlugin::GetContryLanguage(), JavaPlugin::GEtISO3Country(),
                     JavaPlugin::getDevicesOs());
}
std::string Config(std::string_view) {
  FirebaseScript::Instance()->RemoteConfig();
  return "";
}
std::string Fog(std::string_view on) {  // 1 or 0
  Game_Optione::fogEffectValue = ReadNumber<int>(on).value_or(1);
  Game_Optione::DoFogEffect();
  return "";
}
// Hides an object while the textures change.
Routine quiltyShow(Ref<Object> object) {
  object->SetActive(false);
  co_await Seconds(5);
  Game_Optione::DoTextureQullity(Game_Optione::TextureQullityValue);
  Game_Optione::DoTexturefillter(Game_Optione::TexturefillterValue);
  co_await Seconds(5);
  if (object) object->SetActive(true);
}
std::string Quality(std::string_view name) {
  const Ref<Object> object = World::Find(name);
  if (!object) throw std::runtime_error("there is no such object");
  VaridPlugin::Instance()->Run(quiltyShow(object));
  return "";
}
std::string Cipher(std::string_view words) {  // KEY TEXT
  const std::string key(NextPart(words, " ")), encrypted = Rijndael(std::string(words), key, true);
  return fmt::format("{:02x}\n{}", fmt::join(std::vector<uint8_t>(encrypted.begin(), encrypted.end()), ""),
                     Rijndael(encrypted, key, false).c_str());  // without the padding
}
// Signs in without the start button.
Routine test_Init(Ref<Network_Title> title) {
  title->Initialize();
  OpenLoadingUI(LoadingType::Login);
  co_await Seconds(3);
  title->PlatformLogin();
}
std::string Start(std::string_view) {
  const Ref<Network_Title> title = World::FindComponent<Network_Title>();
  if (!title || UserInfo::User().platform_id.empty()) throw std::runtime_error("choose an account first");
  title->Run(test_Init(title));
  return "";
}
std::string Notice(std::string_view lines) {  // LINE; LINE
  std::vector<std::string> notices;
  while (!lines.empty()) notices.emplace_back(Trim(NextPart(lines, ";")));
  UIManager::OpenUI<Popup_Notice>(notices, std::vector<bool>{});
  return "";
}

const std::pair<std::string_view, std::string (*)(std::string_view)> things[] = {
    {"order", [](std::string_view) { return fmt::format("{}", fmt::join(TestScean(), " ")); }},
    {"version", [](std::string_view words) { return fmt::format("{}", webViewTest(words)); }},
    {"table", Table},
    {"target", Target},
    {"patch", Patch},
    {"script", Script},
    {"packs", Packs},
    {"death", Death},
    {"wins", Wins},
    {"check", Check},
    {"card", Card},
    {"plugin", Plugin},
    {"device", Device},
    {"config", Config},
    {"text", [](std::string_view words) { return GetLanguageText(std::string(words)); }},
    {"item", [](std::string_view name) { return TableText(CSVList::Webitems, "NAME", name, "INFORMATION"); }},
    {"fog", Fog},
    {"quality", Quality},
    {"cipher", Cipher},
    {"start", Start},
    {"notice", Notice}};

std::string Old(std::string_view words) {
  const std::string_view name = NextPart(words, " ");
  for (auto& [known, does] : things)
    if (known == name) {
      const std::string answer = does(words);
      return answer.empty() ? "" : answer + "\n";
    }
  std::string names;
  for (auto& [known, does] : things) names += " " + std::string(known);
  throw std::runtime_error("expected one of" + names);
}
const ConsoleCommand old{"old", "version 245.12.7: leftovers of earlier versions; without arguments, lists them", Old};

}  // namespace
