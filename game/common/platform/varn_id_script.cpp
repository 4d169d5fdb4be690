#include "game/common/platform/varn_id_script.h"

#include "engine/app/settings.h"
#include "engine/core/screen.h"
#include "game/common/data/language.h"
#include "game/common/data/user_info.h"
#include "game/common/platform/auto_login.h"
#include "game/common/platform/social_login_manager.h"
#include "game/common/platform/texts.h"
#include "game/common/platform/web_view_manager.h"
#include "messages/md5.h"

using UserInfo::MutableUser;

COMPONENT(VarnIDScript, Component)

static const Setting mailDomain{"mail_domain", "saltyard.example",
                                "domain of the placeholder for accounts without an email address"};

static bool IsValidEmail(const std::string& text) {
  const size_t at = text.find('@'), dot = text.find('.', at + 2);
  return text.find_first_of(" \t\r\n") == text.npos && at != 0 && at != text.npos &&
         text.find('@', at + 1) == text.npos && dot < text.size() - 1;
}

static std::string EmailOf(const std::string& name) {
  return IsValidEmail(name) ? name : name + "@" + mailDomain.Text();
}

// ---- ways to sign in

void VarnIDScript::VarID_IDLogin(std::string name, std::string password) {
  Begin(PlatformType::VARNID, SignIn(name, Md5Text(password), ""));
  MutableUser().User_email = EmailOf(name);
}
Routine VarnIDScript::VarnID_GoogleLogin(std::string id, std::string email) {
  MutableUser().User_email = email;
  return SignIn(id + "@goo", Identity::ProofOf(id), email);
}
Routine VarnIDScript::VarID_FaceBookLogin(std::string id, std::string email) {
  MutableUser().User_email = email;
  return SignIn(id + "@fb", Identity::ProofOf(id), email);
}
// The identity service doesn't know these accounts. The game's own servers identify the player by the email address, or
// by the account's id if the address is private, because the placeholder is the same for all players.
void VarnIDScript::VarID_AppleLogin(const std::string& id, const std::string& email) {
  MutableUser().User_email = email;
  Succeed(email == NoEmail("apple") ? id + "@apl" : email);
}
std::string VarnIDScript::KindOfAccount() {
  const PlatformType platform = UserInfo::User().platform_type;
  return GetText(platform == PlatformType::Google || platform == PlatformType::Apple ? Texts::phoneAccount
                 : platform == PlatformType::Facebook                                ? Texts::socialAccount
                                                                                     : Texts::gameAccount);
}
std::string VarnIDScript::VNH_Analysics_return_Curent_LoginType() {
  const auto& user = UserInfo::User();
  if (user.platform_id.empty()) return "";
  return user.platform_type == PlatformType::Google     ? "google_play"
         : user.platform_type == PlatformType::Facebook ? "Facebook"
         : user.platform_type == PlatformType::Apple    ? "IOS"
         : user.platform_type == PlatformType::VARNID   ? "varn_id"
                                                        : "";
}
std::string VarnIDScript::NameOfAccount() {
  const std::string& email = UserInfo::User().User_email;
  for (const char* service : {"google", "apple", "social"})
    if (email == NoEmail(service)) return KindOfAccount();
  return email.substr(0, email.find("@" + mailDomain.Text()));
}
std::string VarnIDScript::NoEmail(const std::string& of) { return "no-mail-" + of + "@" + mailDomain.Text(); }

void VarnIDScript::Begin(PlatformType platform, Routine signIn) {
  Begin(platform);
  callGoolgeFaceBookButton = Run(OfferOthers());
  signingIn = Run(std::move(signIn));
}
void VarnIDScript::Begin(PlatformType platform) {
  signingIn.Stop();
  isOnPage = false;
  account = {};
  user = {};
  MutableUser().platform_id.clear();
  MutableUser().User_email.clear();
  MutableUser().platform_type = platform;
  StopCallGoolgeFaceBookButton();
}
// The other service may never answer.
Routine VarnIDScript::OfferOthers() {
  co_await Seconds(60);
  offerAlternatives();
}
void VarnIDScript::StopCallGoolgeFaceBookButton() { callGoolgeFaceBookButton.Stop(); }

// ---- the publisher's sign-in page

void VarnIDScript::VarID_IDLogin(std::function<void()> closeTodo) {
  Begin(PlatformType::VARNID);
  isOnPage = true;
  const glm::vec2 size = Screen::Size(), margin = size * .06f;
  WebViewManager::Instance()->OpenWebView(Identity::SignInPage(), int(margin.x), int(margin.y), int(size.x * .14f),
                                          int(margin.y), std::move(closeTodo),
                                          [this](const WebView::Message& message) { OnMessageReceived(message); });
}
void VarnIDScript::OnMessageReceived(const WebView::Message& message) {
  WebViewManager::Instance()->CloseWebView();  // first, because the code below may open it again
  const auto pageToken = message.arguments.find("access_token");
  if (!message.arguments.count("result")) return Fail("Web view message result error");
  if (pageToken == message.arguments.end()) return Fail("Web view message received token error");
  callGoolgeFaceBookButton = Run(OfferOthers());
  signingIn = Run(SignInFromPage(pageToken->second));
}
Routine VarnIDScript::SignInFromPage(std::string pageToken) {
  const Identity::PageUser found = co_await Identity::UserFromPage(pageToken);
  if (found.name.empty()) co_return Fail(found.error);
  MutableUser().User_email = EmailOf(found.name);
  co_await SignIn(NoEmail("id") + "|" + found.name + "@vid", Identity::ProofOf(found.name), "");
}

// ---- results

Routine VarnIDScript::SignIn(std::string name, std::string passwordDigest, std::string email) {
  account = co_await Identity::SignIn(name, passwordDigest, email);
  if (account.uid.empty()) co_return Fail(account.error);
  Succeed(account.uid);
  user = co_await Identity::RequestProfile(account.token);
  if (user.Email.empty()) user.Email = NoEmail("id");
}
void VarnIDScript::Succeed(const std::string& id) {
  SocialLoginManager::WriteLog("game: signed in");
  StopCallGoolgeFaceBookButton();
  MutableUser().platform_id = id;
  signedIn();
}
void VarnIDScript::NotSignedIn(bool isCancelled) {
  Remember(AutoLogin::None);
  if (!isCancelled) return Fail();
  StopCallGoolgeFaceBookButton();
  offerAlternatives();
}
void VarnIDScript::Fail(const std::string& why) {
  SocialLoginManager::WriteLog(why.empty() ? "game: not signed in" : "game: not signed in: " + why);
  StopCallGoolgeFaceBookButton();
  offerAlternatives();
  notSignedIn(why);
}

// Runs in the background; meanwhile another player can sign in.
void VarnIDScript::VarIDLogOut() {
  if (!account.uid.empty()) loggingOut = Run(Identity::SignOut(account));
}
