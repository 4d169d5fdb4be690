#include <fmt/ranges.h>

#include "engine/app/console.h"
#include "engine/core/text.h"
#include "engine/render/scene/camera.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/platform/account_service.h"
#include "game/common/ui/message_boxes.h"
#include "game/start/legacy/asset_bundle_manager.h"
#include "game/start/legacy/trials.h"
#include "game/start/legacy/xml_tables.h"
#include "messages/numbers.h"
#include "messages/rooms.h"

// Leftovers of earlier versions. Nothing in the game uses them.

namespace {

// A notice like those of phones, and a sign-in.
struct VaridPlugin : MonoSingleTon<VaridPlugin> {
  void CallToast(const std::string& text) {
    UIManager::OpenUI<Popup_NoticeText>(text, *UIManager::instance->DynamicCanvas, 0, 3);
  }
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
std::string Patch(std::string_view words) {  // URL, "download", or nothing
  const auto bundles = AssetBundleManager::Instance();
  if (words == "download") bundles->DownloadStart();
  else if (!words.empty()) bundles->proc_check_assetBundle(std::string(words));
  return bundles->Status();
}
std::string Card(std::string_view number) {  // user id in the channel; empty = the player's own card
  Send(CharacterInfoCReq{ReadNumber<int32_t>(number).value_or(UserInfo::User().id)});
  return "";
}
std::string Plugin(std::string_view) {
  VaridPlugin::Instance()->CallToast("Hello");
  VaridPlugin::Instance()->Run(VaridPlugin::Instance()->CallLogin());
  return "";
}

const std::pair<std::string_view, std::string (*)(std::string_view)> things[] = {
    {"order", [](std::string_view) { return fmt::format("{}", fmt::join(TestScean(), " ")); }},
    {"version", [](std::string_view words) { return fmt::format("{}", webViewTest(words)); }},
    {"table", Table},
    {"target", Target},
    {"patch", Patch},
    {"card", Card},
    {"plugin", Plugin}};

std::string Old(std::string_view words) {
  const std::string_view name = NextPart(words, " ");
  for (auto& [known, does] : things)
    if (known == name) {
      const std::string answer = does(words);
      return answer.empty() ? "" : answer + "\n";
    }
  throw std::runtime_error("expected order, version, table, target, patch, card or plugin");
}
const ConsoleCommand old{
    "old", "version 245.12.7: leftovers of earlier versions; also order, table, target, patch, card, plugin", Old};

}  // namespace
