#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/app/console.h"
#include "engine/app/data_folder.h"
#include "engine/app/preferences.h"
#include "engine/app/settings.h"
#include "game/common/data/user_info.h"
#include "game/common/platform/account_service.h"
#include "game/common/platform/facebook_script.h"
#include "game/common/platform/java_plugin.h"
#include "game/common/platform/texts.h"
#include "game/common/ui/message_boxes.h"
#include "online_game.h"
#include "servers/accounts/accounts.h"

namespace {

// Third-party accounts with which players can sign in.
struct Provider {
  const char *platform, *service, *button;
  int type, failureText;
  const char* suffix;  // of the account name at the identity service; null if it has no such accounts
};
void PrintTo(const Provider& provider, std::ostream* out) { *out << provider.service; }
const Provider google{"android", "google", "google_login_button", 5, Texts::phoneSignInFailed, "@goo"};
const Provider social{"android", "facebook", "facebook_login_button", 7, Texts::socialSignInFailed, "@fb"};
const Provider apple{"iphone", "apple", "apple_login_button", 6, Texts::phoneSignInFailed, nullptr};

struct PhoneAccounts : testing::TestWithParam<Provider> {
  const Provider& provider = GetParam();
  OnlineGame game{{.set = {std::string("platform=") + provider.platform}}};

  void Answer(const std::string& answers) { Settings::Set("account_answers", answers); }
  void Press(const std::string& account) {
    Settings::Set(std::string(provider.service) + "_account", account);
    game.Do(std::string("expect ") + provider.button + " 5\npress " + provider.button);
  }
  std::string LoginSent() {  // to the session server, when the player starts
    game.Do("expect platform_login_start_button 5\npress platform_login_start_button\nwait 20");
    const std::string log = Console::Run("log"), start = "SendPacket : XQ_PLATFORM_LOGIN_REQ ";
    const size_t at = log.rfind(start) + start.size();
    std::string sent = log.substr(at, log.find('\n', at) - at);
    for (const std::string& secret : {UserInfo::User().platform_id, UserInfo::User().User_email})  // never logged
      sent.replace(sent.find("***"), 3, '"' + secret + '"');
    return sent;
  }
  std::string Expected(const std::string& account, const std::string& email) {
    std::string id = account;
    if (provider.suffix)
      game.servers.Change(account + provider.suffix, [&](servers::Account& known) { id = known.id; });
    else if (account.find('@') == account.npos) id += "@apl";
    return fmt::format("platformType={} platformId=\"{}\" country=0 email=\"{}\" system={}", provider.type, id, email,
                       std::string(provider.platform) == "iphone" ? 1 : 0);
  }
  void LeaveAccount() {
    AccountServices::SignOut();
    game.ReturnToTitle();
  }
};

}  // namespace

TEST_P(PhoneAccounts, AFailedSignInLeadsBackToTheChoice) {
  const std::string service = provider.service;
  const struct {
    std::string answers;
    int message;  // 0 = no message
    double seconds;
  } cases[] = {{service + "=cancel", 0, 1},
               {service + "=refuse", provider.failureText, 1},
               {service + "=yes firebase=refuse", provider.failureText, 1},
               {service + "=silent", 0, 61},
               {service + "=yes firebase=silent", 0, 61}};
  for (auto& one : cases) {
    SCOPED_TRACE(one.answers);
    LeaveAccount();
    Answer(one.answers);
    Press("sam@phone");
    EXPECT_NE(Console::Run(std::string("expect ") + provider.button + " 0"), "ok");
    if (one.message) {
      EXPECT_TRUE(game.ShowsText(GetText(one.message)));
      game.CloseMessage();
    }
    game.Do(fmt::format("expect {} {}", provider.button, one.seconds));
    EXPECT_EQ(game.Message(), "");
  }
  LeaveAccount();
  Answer(service + "=yes");
  Press("ann@phone");
  EXPECT_EQ(LoginSent(), Expected("ann@phone", "ann@phone"));
}

TEST_P(PhoneAccounts, EachPhoneAccountIsASeparatePlayer) {
  Settings::Set("account_delay", "3");
  const std::pair<const char*, std::string> players[] = {{"sam@phone", "sam@phone"}, {"kit", ""}, {"lou", ""}};
  for (auto& [account, email] : players) {
    SCOPED_TRACE(account);
    Press(account);
    game.Do("expect AccountWindow 5\npress AccountWindow/yes\nwait 60");
    EXPECT_NE(Console::Run("expect platform_login_start_button 0"), "ok") << "there is no reply yet";
    game.Do("expect platform_login_start_button 9");
    const std::string service = std::string(provider.service) == "facebook" ? "social" : provider.service;
    EXPECT_EQ(LoginSent(), Expected(account, email.empty() ? "no-mail-" + service + "@saltyard.example" : email));
    game.ReturnToTitle();
    game.Do("expect platform_login_start_button 9");  // signed in automatically
    LeaveAccount();
  }
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
}

// Otherwise the phone would use the refused account again without asking.
TEST_P(PhoneAccounts, ARefusedPlayerCanChooseAnotherAccount) {
  Answer("firebase=refuse");
  for (const char* account : {"sam@phone", "ann@phone"}) {
    Press(account);
    game.Do("expect AccountWindow 5\npress AccountWindow/yes\nwait 5");
    EXPECT_EQ(game.Message(), GetText(provider.failureText));
    game.CloseMessage();
  }
}

// Otherwise every start would end at the same notice.
TEST_P(PhoneAccounts, ABannedPlayerCanChooseAnotherAccount) {
  Answer(std::string(provider.service) + "=yes");
  const int kind = provider.type == social.type ? Texts::socialAccount : Texts::phoneAccount;
  const std::pair<std::string, std::string> accounts[] = {{"sam@phone", "sam@phone"}, {"kit", GetText(kind)}};
  for (auto& [account, shown] : accounts) {
    SCOPED_TRACE(account);
    Press(account);
    game.Do("expect platform_login_start_button 5\npress platform_login_start_button\nexpect Popup_Create_Nickname 5");
    game.ReturnToTitle();
    game.Do("expect platform_login_start_button 9");
    const std::string suffix = provider.suffix ? provider.suffix : account == "kit" ? "@apl" : "";
    game.servers.Change(account + suffix, [](servers::Account& banned) { banned.banned = true; });
    game.Do("press platform_login_start_button\nexpect Popup_BanNoticeUI 5");
    EXPECT_TRUE(game.ShowsText(shown));
    game.ReturnToTitle();
    game.Do(std::string("expect ") + provider.button + " 9");
  }
}

TEST(Country, IsThatOfTheSystemsLocale) {
  const std::pair<const char*, eCountyType> cases[] = {{"th_TH.UTF-8", eCountyType::Thailand},
                                                       {"fil_PH.UTF-8", eCountyType::Philippines},
                                                       {"en_US.UTF-8", eCountyType::None}};
  for (auto& [locale, country] : cases) {
    setenv("LC_ALL", locale, true);
    EXPECT_EQ(JavaPlugin::FindCountry(), country) << locale;
  }
  unsetenv("LC_ALL");
}

TEST(PhoneAccount, CanBeChosenWhileTheGameServersDoNotAnswer) {
  OnlineGame game({.set = {"account_answers=google=yes", "google_account=sam@phone"}, .fault = "session:silent"});
  game.Do("press google_login_button\nexpect platform_login_start_button 15");
}

TEST(PhoneAccount, CanBeReplacedIfTheServersRefuseIt) {
  OnlineGame game({.set = {"google_account=sam@phone"}});
  game.servers.Change("sam@phone@goo", [](servers::Account& account) { account.password = "another one"; });
  game.Do("press google_login_button\nexpect AccountWindow 5\npress AccountWindow/yes");
  ASSERT_TRUE(game.ShowsText(GetText(Texts::phoneSignInFailed)));
  game.CloseMessage();
  game.Do("press google_login_button\nexpect AccountWindow 5");
}

TEST(PhoneAccount, OfAnIPhoneKeepsItsAddressUntilThePlayerLogsOut) {
  OnlineGame game({.set = {"platform=iphone", "account_answers=apple=yes", "apple_account=kit"}});
  Preferences::SetText("AppleUserIdKey", "kit");
  Preferences::SetText("iOS_UserEmail", "kit@phone");
  game.Do("press apple_login_button\nexpect platform_login_start_button 5");
  EXPECT_EQ(UserInfo::User().User_email, "kit@phone");
  EXPECT_EQ(Preferences::Text("iOS_FullName"), "kit");
  AccountServices::SignOut();
  game.ReturnToTitle();
  game.EnterLobby("recruit");
  EXPECT_EQ(Preferences::Text("iOS_userID"), "kit");
  UserInfo::MutableUser().platform_type = PlatformType::Apple;
  game.Do("press menu\nwait 20\npress settings\nwait 20\npress log_out\nwait 2");
  game.CloseMessage();
  game.Do("wait 10");
  for (const char* key : {"AppleUserIdKey", "iOS_userID", "iOS_UserEmail", "iOS_FullName"})
    EXPECT_FALSE(Preferences::Has(key)) << key;
  EXPECT_EQ(engine::DataFolder::Read("preferences.json")->find("iOS_"), std::string::npos) << "only deleted in memory";
  const std::string log = Console::Run("log");
  for (const char* line : {"User signed in successfully", "애플 로그아웃!!"})
    EXPECT_NE(log.find(line), log.npos) << line;
}

// The player has been offered other ways to sign in by then, but hasn't used them.
TEST(PhoneAccount, IsRememberedAfterALateReply) {
  OnlineGame game({.set = {"account_answers=google=yes", "google_account=sam@phone", "account_delay=40"}});
  game.Do("press google_login_button\nexpect varnID_Login_button 61\npress varnID_Login_button");
  game.Do("expect platform_login_start_button 25");
  Settings::Set("account_delay", "0");
  game.ReturnToTitle();
  game.Do("expect platform_login_start_button 5");
}

// Linking a social account doesn't change the account that the player is signed in with.
TEST(SocialAccount, IsLinkedWithoutReplacingTheMainAccount) {
  OnlineGame game({.set = {"facebook_account=social@localhost"}});
  game.EnterLobby("recruit");
  const auto [type, id] = std::pair(UserInfo::User().platform_type, UserInfo::User().platform_id);
  game.Do("press menu\nwait 20\npress settings\nwait 20");
  const char* presses[] = {"press link\npress AccountWindow/cancel", "press link\npress AccountWindow/yes",
                           "press unlink"};
  for (const char* press : presses) {
    Console::Run("log");
    game.Do(std::string(press) + "\nwait 10");
    const bool isSent =
        Console::Run("log").find("FACEBOOK_LOGIN_REQ uid=\"social@localhost\" isLinked=0") != std::string::npos;
    EXPECT_EQ(isSent, press == presses[2]) << press;
    EXPECT_EQ(Console::Run("expect unlink 0") == "ok", press == presses[1]) << press;
    EXPECT_EQ(UserInfo::User().platform_type, type);
    EXPECT_EQ(UserInfo::User().platform_id, id);
  }
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
}

TEST(SocialAccount, IsNotLinkedToTheNextPlayer) {
  for (const bool logsOut : {true, false}) {
    SCOPED_TRACE(logsOut ? "after logging out" : "after returning to the title");
    OnlineGame game({.set = {"facebook_account=social@localhost", "account_delay=10"}});
    game.EnterLobby("recruit");
    game.Do("press menu\nwait 20\npress settings\nwait 20\npress link\npress AccountWindow/yes\nwait 5");
    if (logsOut) {
      game.Do("press log_out\nwait 2");
      game.CloseMessage();
      game.Do("expect varnID_Login_button 30");
    } else {
      game.ReturnToTitle();
    }
    game.SignIn("veteran");
    game.Do("wait 600");
    EXPECT_EQ(UserInfo::User().User_email, "veteran@saltyard.example");
    if (logsOut) EXPECT_FALSE(FacebookScript::Instance()->IsSignedIn());
  }
}

INSTANTIATE_TEST_SUITE_P(Providers, PhoneAccounts, testing::Values(google, social, apple),
                         [](const auto& provider) { return std::string(provider.param.service); });
