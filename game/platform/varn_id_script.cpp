#include "game/platform/varn_id_script.h"

#include <nlohmann/json.hpp>

#include "engine/app/preferences.h"
#include "engine/app/settings.h"
#include "engine/core/screen.h"
#include "engine/web/web.h"
#include "game/data/user_info.h"
#include "game/messages/md5.h"
#include "game/messages/sign_in_token.h"
#include "game/platform/java_plugin.h"
#include "game/platform/quit.h"
#include "game/platform/social_login_manager.h"
#include "game/platform/texts.h"
#include "game/platform/web_view_manager.h"
#include "game/sign_in/login_ui.h"
#include "game/ui/message_boxes.h"

COMPONENT(VarnIDScript, Component)

static const Setting identityUrl{"identity_url", "https://127.0.0.1:27932", "of the identity service"};
static const Setting identitySecret{"identity_secret", "5d2e8c1b7f4a90366ab1c7e04f93d825",
                                    "with which requests to it are signed"};
static const Setting accountUrl{"account_url", "", "of the page on which players sign in; empty: the same"};
static const Setting landingUrl{"landing_url", "", "of the page where that ends; empty: the same"};
static const Setting mailDomain{"mail_domain", "saltyard.example", "for accounts without a mail address"};

namespace {

using Query = std::vector<std::pair<std::string, std::string>>;

const std::string application = "10";

std::string AddressOf(const std::string& path, const Query& query) {
  std::string address = identityUrl.Text() + "/" + path;
  char separator = '?';
  for (auto& [key, value] : query) {
    address += separator + key + "=" + Web::Escape(value);
    separator = '&';
  }
  return address;
}

// The service checks the time and a hash that only the application can make. The hash has its own order of fields.
std::string SignedAddressOf(const std::string& path, Query query, std::vector<std::string> hashed, int unixTime) {
  const std::string time = std::to_string(unixTime);
  hashed.insert(hashed.end(), {time, identitySecret.Text()});
  query.insert(query.end(), {{"unixtime", time}, {"hashvalue", RequestHash(hashed)}});
  return AddressOf(path, query);
}

// Whatever an answer holds, it reads as what was expected or as nothing.
template <class T>
T Get(const nlohmann::json& reply, const char* path) {
  const nlohmann::json::json_pointer pointer(path);
  if (!reply.contains(pointer)) return {};
  const nlohmann::json& value = reply[pointer];
  if constexpr (std::is_same_v<T, std::string>) return value.is_string() ? value.get<T>() : T{};
  else if constexpr (std::is_same_v<T, bool>) return value.is_boolean() && value.get<T>();
  else
    return value.is_number_integer() && std::abs(value.get<double>()) <= std::numeric_limits<T>::max() ? value.get<T>()
                                                                                                       : T{};
}

std::string OwnId(const nlohmann::json& profile) {
  if (!profile.contains("data")) return "";
  for (const nlohmann::json& one : profile["data"])
    if (Get<std::string>(one, "/AppID") == application) return Get<std::string>(one, "/UID");
  return "";
}

bool IsValidEmail(const std::string& text) {
  const size_t at = text.find('@'), dot = text.find('.', at + 2);
  return text.find_first_of(" \t\r\n") == text.npos && at != 0 && at != text.npos &&
         text.find('@', at + 1) == text.npos && dot < text.size() - 1;
}

std::string EmailOf(const std::string& name) { return IsValidEmail(name) ? name : name + "@" + mailDomain.Text(); }

}  // namespace

// ---- the ways in

void VarnIDScript::VarID_IDLogin(std::string name, std::string password) {
  Begin(PlatformType::VARNID, SignIn(name, Md5Text(password), ""));
  UserInfo::User().User_email = EmailOf(name);
}
Routine VarnIDScript::VarnID_GoogleLogin(std::string id, std::string email) {
  UserInfo::User().User_email = email;
  return SignIn(id + "@goo", RequestHash({id, identitySecret.Text()}), email);
}
Routine VarnIDScript::VarID_FaceBookLogin(std::string id, std::string email) {
  UserInfo::User().User_email = email;
  return SignIn(id + "@fb", RequestHash({id, identitySecret.Text()}), email);
}
// The identity service knows none of these. The game's own servers take the address for the account, and what it is
// called there when the player keeps his address to himself: the one in its place is everybody's.
void VarnIDScript::VarID_AppleLogin(const std::string& id, const std::string& email) {
  UserInfo::User().User_email = email;
  Succeed(email == NoEmail("apple") ? id + "@apl" : email);
}
std::string VarnIDScript::NoEmail(const std::string& of) { return "no-mail-" + of + "@" + mailDomain.Text(); }

void VarnIDScript::Begin(PlatformType platform, Routine way) {
  Begin(platform);
  callGoolgeFaceBookButton = Run(OfferOthers());
  signingIn = Run(std::move(way));
}
void VarnIDScript::Begin(PlatformType platform) {
  signingIn.Stop();
  isOnPage = false;
  token.clear();
  uid.clear();
  UserInfo::User().platform_id.clear();
  UserInfo::User().User_email.clear();
  UserInfo::User().platform_type = platform;
  StopCallGoolgeFaceBookButton();
}
// Whoever is asked may never answer.
Routine VarnIDScript::OfferOthers() {
  co_await Seconds(60);
  if (auto login = UIManager::GetUI<LoginUI>(false)) login->GoogleFaceButtoON();
}
void VarnIDScript::StopCallGoolgeFaceBookButton() { callGoolgeFaceBookButton.Stop(); }

// ---- on the publisher's page

// It ends an earlier sign-in there, asks, and lands where the game is told who came.
static std::string SignInPage() {
  const std::string &account = accountUrl.Text().empty() ? identityUrl.Text() : accountUrl.Text(),
                    &landing = landingUrl.Text().empty() ? identityUrl.Text() : landingUrl.Text(), client = "8214";
  const std::string form = account + "/signin?client_id=" + client + "&redirect_uri=" + landing +
                           "/authenticate_v3/VarnIDbyNative.aspx&state=" + application;
  return account + "/signout?client_id=" + client + "&return_to=" + Web::Escape(form);
}
void VarnIDScript::VarID_IDLogin(std::function<void()> closeTodo) {
  Begin(PlatformType::VARNID);
  isOnPage = true;
  const glm::vec2 size = Screen::Size(), margin = size * .06f;
  WebViewManager::Instance()->OpenWebView(SignInPage(), int(margin.x), int(margin.y), int(size.x * .14f), int(margin.y),
                                          std::move(closeTodo),
                                          [this](const WebView::Message& message) { OnMessageReceived(message); });
}
void VarnIDScript::OnMessageReceived(const WebView::Message& message) {
  WebViewManager::Instance()->CloseWebView();  // first: what follows may open it again
  const auto pageToken = message.arguments.find("access_token");
  if (!message.arguments.count("result") || pageToken == message.arguments.end()) return Fail("");
  callGoolgeFaceBookButton = Run(OfferOthers());
  signingIn = Run(OnVarnIDAuthenticationSuccess(pageToken->second));
}
Routine VarnIDScript::OnVarnIDAuthenticationSuccess(std::string pageToken) {
  const auto info = VarnIDLoginInfo::Read(pageToken, identitySecret.Text());
  if (!info || co_await FindTime() >= info->exp) co_return Fail("");
  UserInfo::User().User_email = EmailOf(info->sub);
  co_await SignIn(NoEmail("id") + "|" + info->sub + "@vid", RequestHash({info->sub, identitySecret.Text()}), "");
}

// ---- what they have in common

Routine VarnIDScript::SignIn(std::string name, std::string passwordDigest, std::string email) {
  if (ip.empty()) co_await FindAddress();
  Json reply = co_await Ask(AddressOf("WCF_VNH_Platform_V2_Authentication/WCF_VNH_Platform_V2_Authentication.svc/json",
                                      {{"username", name},
                                       {"passwordMD5", passwordDigest},
                                       {"email", email},
                                       {"toappID", application},
                                       {"userIP", ip}}));
  if (!Get<bool>(reply, "/result/result")) co_return Fail(Get<std::string>(reply, "/result/errormsg"));

  const std::string code = Get<std::string>(reply, "/code/code"), device = JavaPlugin::GetUniqueIdntifier();
  int unixTime = co_await FindTime();
  reply = co_await Ask(SignedAddressOf("platform/v2/get_token/client",
                                       {{"code", code}, {"appid", application}, {"deviceid", device}},
                                       {code, application, device}, unixTime));
  token = Get<std::string>(reply, "/data/token");
  if (!Get<bool>(reply, "/result")) co_return Fail("");

  unixTime = co_await FindTime();
  reply = co_await Ask(SignedAddressOf("platform/v2/get_profile/full/client",
                                       {{"appid", application}, {"token", token}}, {token, application}, unixTime));
  uid = OwnId(reply);
  if (!Get<bool>(reply, "/result") || uid.empty()) co_return Fail("");
  Succeed(uid);

  // Only the service makes something of this last question.
  const std::string everything = "0";
  unixTime = co_await FindTime();
  co_await Ask(SignedAddressOf("platform/v2/get_userprofile/client",
                               {{"token", token}, {"appid", application}, {"profileid", everything}, {"userip", ip}},
                               {token, application, everything, ip}, unixTime));
}

void VarnIDScript::Succeed(const std::string& id) {
  SocialLoginManager::WriteLog("game: signed in");
  StopCallGoolgeFaceBookButton();
  UserInfo::User().platform_id = id;
  if (auto login = UIManager::GetUI<LoginUI>(false)) login->ActivePlatformLoginButton(true);
}
void VarnIDScript::NotSignedIn(bool isCancelled) {
  Preferences::SetInt("AutoLogin", 0);
  Preferences::Save();
  if (!isCancelled) return Fail("");
  StopCallGoolgeFaceBookButton();
  if (auto login = UIManager::GetUI<LoginUI>(false)) login->GoogleFaceButtoON();
}
void VarnIDScript::Fail(const std::string& why) {
  SocialLoginManager::WriteLog("game: not signed in");
  StopCallGoolgeFaceBookButton();
  auto login = UIManager::GetUI<LoginUI>(false);
  if (!login) return;
  login->GoogleFaceButtoON();
  const PlatformType platform = UserInfo::User().platform_type;
  if (platform == PlatformType::Facebook) return OpenTextUI(Texts::notice, Texts::socialSignInFailed);
  if (platform != PlatformType::VARNID) return OpenTextUI(Texts::notice, Texts::phoneSignInFailed);
  if (isOnPage) return void(Run(OfferPageAgain()));
  login->AskForPassword();
  const bool name = why.find("Username") != why.npos, password = why.find("Password") != why.npos;
  OpenTextUI(Texts::signInFailed, name ? Texts::unknownAccount : password ? Texts::wrongPassword : Texts::noAnswer);
}

Routine VarnIDScript::OfferPageAgain() {
  const bool again = co_await Confirm(Texts::signInFailed, Texts::websiteFailed, Texts::signIn, Texts::cancel);
  if (auto login = UIManager::GetOpen<LoginUI>(); login && again) login->Varid_Login();
}

// ---- out again

void VarnIDScript::VarIDLogOut() {
  if (!token.empty() && !uid.empty()) loggingOut = Run(LogOut(token, uid));
}
// Meanwhile somebody else may sign in.
Routine VarnIDScript::LogOut(std::string ended, std::string who) {
  const int unixTime = co_await FindTime();
  co_await Ask(SignedAddressOf("platform/v2/force_expire_platform_token/client",
                               {{"token", ended}, {"appid", application}, {"userip", ip}, {"expireby", who}},
                               {ended, application, ip, who}, unixTime));
}

void SignOutAndQuit() {
  if (auto identity = VarnIDScript::Instance()) identity->SignOutAndQuit();
}
void AskToQuit() { VarnIDScript::Instance()->Run(VarnIDScript::Instance()->QuitIfConfirmed()); }
Routine VarnIDScript::QuitIfConfirmed() {
  if (co_await Confirm(Texts::quitGame, Texts::wantToQuit, Texts::yes, Texts::no)) SignOutAndQuit();
}
void VarnIDScript::SignOutAndQuit() {
  VarIDLogOut();
  Run(Quit());
}
Routine VarnIDScript::Quit() {
  const double latest = Time::realNow + 2;
  co_await Until([&] { return !loggingOut || Time::realNow > latest; });
  Application::Quit();
}

// ---- questions

Routine VarnIDScript::FindAddress() {
  ip = Get<std::string>(co_await Ask(AddressOf("platformtools/v1.0/get/UserIP", {})), "/IP");
}
RoutineOf<int> VarnIDScript::FindTime() {
  const std::string uncached =
      std::to_string(1000000 + Random::Below(7000000)) + std::to_string(1000000 + Random::Below(7000000));
  static int last = 0;
  const int now =
      Get<int>(co_await Ask(AddressOf("platformtools/v1.0/get/UNIXTimeNow", {{"p", uncached}})), "/UNIXTime");
  co_return now ? last = now : last;
}
RoutineOf<nlohmann::json> VarnIDScript::Ask(std::string address) {
  auto request = Web::Get(address);
  co_await Until([&] { return request.IsDone(); });
  Json reply = Json::parse(request.Text(), nullptr, false);
  co_return reply.is_object() ? reply : Json::object();
}
