#include <gtest/gtest.h>

#include <regex>
#include <sstream>

#include "engine/app/console.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/platform/texts.h"
#include "game/common/platform/varn_id_script.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/people/texts.h"
#include "game/start/launch/texts.h"
#include "game/start/sign_in/texts.h"
#include "messages/account.h"
#include "messages/clans.h"
#include "messages/md5.h"
#include "messages/sign_in.h"
#include "online_game.h"

static Routine Await(RoutineOf<Identity::Account> routine, std::optional<Identity::Account>* account) {
  *account = co_await routine;
}

TEST(Login, LeadsIntoTheLobby) {
  OnlineGame game;
  game.EnterLobby("veteran");
  EXPECT_EQ(UserInfo::User().nick, "Veteran");
  EXPECT_EQ(UserInfo::User().cash, 99000);
  EXPECT_GT(UserInfo::User().xq_item.Size(), 50u);
  EXPECT_EQ(UserInfo::User().my_channel, 1);
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());

  std::string asked;  // the servers expect this order
  std::istringstream log(Console::Run("log"));
  for (std::string line; std::getline(log, line) && !line.starts_with("SendPacket : XQ_ENTERCHANNEL_REQ");)
    if (line.starts_with("SendPacket : XQ_")) asked += line.substr(16, line.find(' ', 16) - 16) + " ";
  EXPECT_EQ(
      asked,
      "PLATFORM_LOGIN_REQ LOGIN_REQ SERVERLIST_REQ SERVERIP_REQ CONNECTION_REQ SENDUSERDATA_REQ GETDBDATA_REQ SAVE_MAINEMBLEM_NOTICE "
      "CHECKBALANCE_REQ MESSENGER_EX_LOGIN_REQ CHANNELLIST_REQ ");
}

TEST(Login, ANewAccountChoosesANickname) {
  OnlineGame game;
  game.SignIn("newcomer");
  game.Start();
  game.Do("expect Popup_Create_Nickname 10");
  game.servers.Tell("newcomer", EntireMsgNotice{"The servers restart at noon."});
  EXPECT_TRUE(game.ShowsText("The servers restart at noon."));
  game.Do("press ConfitmButton\nexpect Check_not 1");
  for (const char* away : {"key back", "press ExitButton"}) {
    game.Do(away);
    EXPECT_EQ(game.Message(), GetText(Texts::wantToQuit)) << away;
    game.Do("key back");
  }
  const std::pair<const char*, int> refused[] = {{"Veteran", 2007}, {"ab cd", 2015}, {"Somchai", 0}};
  for (auto [nickname, text] : refused) {
    game.Do(std::string("type inputfield ") + nickname + "\npress check");
    EXPECT_TRUE(game.ShowsText(GetText(text ? text : 5023))) << nickname;
  }
  const std::pair<const char*, int> faults[] = {{"savenickname:refuse", Texts::nicknameNotSaved},
                                                {"savenickname:silent", Texts::noAnswer}};
  for (auto [fault, text] : faults) {
    game.servers.Break(fault);
    game.Do("press ConfitmButton");
    EXPECT_TRUE(game.ShowsText(GetText(text))) << fault;
    game.CloseMessage();
  }
  game.servers.Break("savenickname:none");
  game.servers.Break("channellist:full");
  game.Do("type inputfield Prasert\npress check\nwait 5\npress ConfitmButton");
  EXPECT_TRUE(game.ShowsText(GetText(Texts::serversBusy))) << "other nicknames can still be chosen";
  game.Do("key back");
  EXPECT_EQ(game.Message(), GetText(Texts::wantToQuit)) << "while waiting for a channel";
  game.servers.Break("channellist:none");
  game.Do("key back\nexpect Tutorial_Manager/skip 20");
  EXPECT_EQ(UserInfo::User().nick, "Prasert");
  EXPECT_NE(Console::Run("log").find("event g_create_nickname g_login_type=varn_id"), std::string::npos);
  EXPECT_EQ(UserInfo::User().my_channel, 11) << "beginners have their own channels";
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
}

TEST(Login, TheBackKeyClosesMessages) {
  OnlineGame game;
  game.Do("key back");
  EXPECT_EQ(game.Message(), GetText(Texts::wantToQuit));
  game.Do("key back");
  EXPECT_EQ(game.Message(), "");
}

TEST(Login, TheBackKeyQuitsWithoutAQuestionDuringMaintenance) {
  OnlineGame game;
  game.servers.Break("serverlist:refuse");
  game.SignIn("veteran");
  game.Start();
  game.Do("expect InspectionUI 5\nkey back");
  EXPECT_EQ(game.Message(), "");
  EXPECT_TRUE(game.Until([] { return Application::IsQuitting(); }, 5));
}

TEST(Login, WaitsForSlowServers) {
  OnlineGame game;
  game.servers.Break("session:slow");
  game.servers.Break("game:slow");
  game.SignIn("veteran");
  game.Start();
  game.Do("wait 60");
  World::Frame(20);  // the device was suspended
  game.Do("expect Lobby_MainUI 60");
}

TEST(Login, ReconnectsWhenTheServerAsksForIt) {
  OnlineGame game;
  game.SignIn("veteran");
  game.Start();
  ASSERT_TRUE(game.Until([] { return !UserInfo::User().nick.empty(); })) << "the account data must arrive";
  game.servers.Tell("veteran", PlatformReconnectNotice{});
  game.Do("expect Lobby_MainUI 20");
}

TEST(Login, RefusalsAreExplained) {
  OnlineGame game;
  const std::string closed = GetText(Texts::closedForMaintenance), maintenance = closed.substr(0, closed.find('\n')),
                    banned = "Violation of Terms of service";
  const struct {
    const char *fault, *account, *password;
    std::string text;
  } cases[] = {
      {"", "veteran", "wrong", GetText(Texts::wrongPassword)},
      {"", "banned", "play", banned},
      {"", "banned", "play", "banned"},  // the notice shows the account name that was typed
      {"identity:silent", "veteran", "play", GetText(Texts::noAnswer)},
      {"authentication:silent", "veteran", "play", GetText(Texts::noAnswer)},
      {"get_token:rubbish", "veteran", "play", GetText(Texts::noAnswer)},
      {"get_profile:cut", "veteran", "play", GetText(Texts::noAnswer)},
      {"platform_login:silent", "veteran", "play", GetText(Texts::noAnswer)},
      {"login:refuse", "veteran", "play", GetText(Texts::noAnswer)},
      {"serverlist:refuse", "veteran", "play", maintenance},
      {"serverlist:full", "veteran", "play", GetText(Texts::serversBusy)},
      {"serverip:cut", "veteran", "play", GetText(Texts::connectionLost)},
      {"connection:refuse", "veteran", "play", GetText(Texts::noAnswer)},
      {"senduserdata:refuse", "veteran", "play", GetText(Texts::noAnswer)},
      {"getdbdata:silent", "veteran", "play", GetText(Texts::noAnswer)},
      {"messenger_ex_login:refuse", "veteran", "play", GetText(Texts::noAnswer)},
      {"channellist:full", "veteran", "play", GetText(Texts::serversBusy)},
      {"enterchannel:refuse", "veteran", "play", GetText(Texts::serversBusy)},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(std::string(c.fault) + " " + c.account + " " + c.password);
    const std::string fault = c.fault;
    if (!fault.empty()) ASSERT_TRUE(game.servers.Break(fault));
    game.SignIn(c.account, c.password);
    if (Console::Run("expect platform_login_start_button 1") == "ok") game.Start();
    EXPECT_TRUE(game.ShowsText(c.text));
    game.EndFault(fault);
    game.ReturnToTitle();
  }
}

TEST(Login, IsRepeatedWithTheKeyboard) {
  OnlineGame game;
  game.SignIn("veteran", "wrong");
  EXPECT_TRUE(game.ShowsText(GetText(Texts::wrongPassword)));
  Devices::Type("lost");                // not into the field below the message
  game.Do("wait 2\nkey back\nwait 2");  // closes the message and returns to the password
  Devices::Type("play");
  game.Do("wait 2\nkey enter\nexpect platform_login_start_button 5");
}

TEST(Login, IsReportedWithoutTheAccountNumber) {
  OnlineGame game;
  game.EnterLobby("veteran");
  const std::string log = Console::Run("log");
  for (const char* event : {"event g_login g_user_id=*** g_server_id=", "event g_enter_lobby g_user_id=*** af_level="})
    EXPECT_NE(log.find(event), log.npos) << event;
}

// Neither the log nor the screen ever shows a password or its hash.
TEST(Login, SecretsAreNeverShownOrLogged) {
  OnlineGame game;
  std::string shown;
  for (const char* fault :
       {"authentication:rubbish", "get_token:cut", "get_profile:refuse", "login:refuse", "getdbdata:silent"}) {
    game.servers.Break(fault);
    game.SignIn("ann", "Hunter2");
    if (Console::Run("expect platform_login_start_button 1") == "ok") game.Start();
    game.ShowsText(GetText(Texts::noAnswer));
    shown += Console::Run("log") + Console::Run("tree");
    game.EndFault(fault);
    game.ReturnToTitle();
  }
  for (const char* secret : {"Hunter2", "[0-9a-f]{32}", "SaltyardSaltyard"})
    EXPECT_FALSE(std::regex_search(shown, std::regex(secret))) << secret << " in " << shown;
}

// Tokens of the identity service are valid for thirty days.
TEST(Login, ATokenAllowsAutomaticSignInAndIsRenewedBeforeItExpires) {
  OnlineGame game;
  const struct {
    int days;
    const char* fault;
    bool isIn, isRenewed;
  } cases[] = {{0, "", true, false},
               {21, "", true, false},
               {23, "", true, true},
               {31, "", false, false},
               {0, "validate_token:refuse", false, false},
               {23, "renew_token:refuse", false, false},
               {0, "get_profile:refuse", false, false}};
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("after {} days {}", c.days, c.fault));
    const std::string fault = c.fault;
    const auto answer = [&](RoutineOf<Identity::Account> routine) {
      std::optional<Identity::Account> account;
      VarnIDScript::Instance()->Run(Await(std::move(routine), &account));
      EXPECT_TRUE(game.Until([&] { return account.has_value(); }));
      return *account;
    };
    const Identity::Account first = answer(Identity::SignIn("veteran", Md5Text("play"), ""));
    game.servers.SkipDays(c.days);
    if (!fault.empty()) ASSERT_TRUE(game.servers.Break(fault));
    const Identity::Account again = answer(Identity::AutoLogin(first.token));
    game.EndFault(fault);
    EXPECT_EQ(again.uid, c.isIn ? first.uid : "");
    EXPECT_EQ(!again.token.empty() && again.token != first.token, c.isRenewed);
    EXPECT_EQ(Console::Run("log").find(first.token), std::string::npos);
  }
}

TEST(Login, WaitingForAFullServerCanBeCancelled) {
  OnlineGame game;
  game.servers.Break("serverlist:full");
  game.SignIn("veteran");
  game.Start();
  EXPECT_TRUE(game.ShowsText(GetText(Texts::serversBusy)));
  game.Do("key back");
  EXPECT_EQ(game.Message(), GetText(Texts::wantToQuit));
  game.Do("press [\"" + GetText(Texts::no, true) + "\"]");
  EXPECT_TRUE(game.ShowsText(GetText(Texts::serversBusy)));
  game.servers.Break("serverlist:none");
  game.Do("expect Lobby_MainUI 20");
}

TEST(Login, NewsThatArriveMeanwhileAreShownInTheLobby) {
  OnlineGame game;
  game.servers.Break("channellist:full");
  game.SignIn("recruit");
  game.Start();
  EXPECT_TRUE(game.ShowsText(GetText(Texts::serversBusy)));
  game.servers.Tell("recruit", EntireMsgNotice{"The servers restart at noon."});
  game.servers.Tell("recruit", ClanInviteAck{.inviter = "ann", .clan = "Foxes"});
  game.Do("wait 10");
  game.EndFault("channellist");
  game.Do("expect Popup_Clan_Invite/accept 20");
  EXPECT_TRUE(game.ShowsText("The servers restart at noon."));
}

TEST(Login, RemembersTheAccountName) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.ReturnToTitle();
  game.Do("press varnID_Login_button\ntype VNH_PASSWARD play\npress sign_in");
  game.Start();
  game.Do("expect Lobby_MainUI 20");
  EXPECT_EQ(UserInfo::User().nick, "Recruit");
}
TEST(Login, CanBeRetried) {
  OnlineGame game;
  game.servers.Break("senduserdata:refuse");
  game.SignIn("veteran");
  game.Start();
  EXPECT_TRUE(game.ShowsText(GetText(Texts::noAnswer)));
  game.CloseMessage();
  EXPECT_NE(Console::Run("log").find("Reconnect successed"), std::string::npos);
  game.servers.Break("senduserdata:none");
  game.servers.Break("login:full");  // the client retries by itself
  game.Do("press platform_login_start_button\nwait 300");
  game.servers.Break("login:none");
  game.Do("expect Lobby_MainUI 20");
}

TEST(Quit, SignsOutButDoesNotWaitForEver) {
  OnlineGame game;
  game.SignIn("veteran");
  game.Do("expect platform_login_start_button 5");
  game.servers.Break("expire_token:silent");
  game.Do("press LoginUI/quit\nwait 60");
  EXPECT_FALSE(Application::IsQuitting());
  EXPECT_TRUE(game.Until([] { return Application::IsQuitting(); }, 1.5));
}
