#include <gtest/gtest.h>

#include "game/frame/user_info.h"
#include "game/ui/message_boxes.h"
#include "online_game.h"

TEST(Login, LeadsIntoTheLobby) {
  OnlineGame game;
  game.EnterLobby("veteran");
  EXPECT_EQ(UserInfo::User().nick, "Veteran");
  EXPECT_EQ(UserInfo::User().cash, 99000);
  EXPECT_GT(UserInfo::User().xq_item.Size(), 50u);
  EXPECT_EQ(UserInfo::User().my_channel, 1);
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
}

TEST(Login, NewAccountChoosesANickname) {
  OnlineGame game;
  game.SignIn("newcomer");
  game.Do(R"(expect platform_login_start_button 5
press platform_login_start_button
expect Popup_Create_Nickname 10
press ConfitmButton
expect Check_not 1
type inputfield Veteran
press check
expect Check_failed 2
type inputfield Somchai
press check
expect Check_success 2
press ConfitmButton
expect Lobby_MainUI 20)");
  EXPECT_EQ(UserInfo::User().nick, "Somchai");
  EXPECT_EQ(UserInfo::User().my_channel, 11) << "beginners have their own";
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
}

TEST(Login, WaitsForSlowServers) {
  OnlineGame game;
  game.servers.Break("session:slow");
  game.servers.Break("game:slow");
  game.SignIn("veteran");
  game.Do("expect platform_login_start_button 5\npress platform_login_start_button\nexpect Lobby_MainUI 60");
}

// Whatever the servers do, the player reads why it goes no further, and can try again.
TEST(Login, RefusalsAreTold) {
  struct {
    const char *fault, *password;
    int text;
    const char* next;  // what the player can press then
  } cases[] = {
      {"", "wrong", 3438, "VNH_ID"},
      {"authentication:silent", "play", 2047, "VNH_ID"},
      {"get_token:rubbish", "play", 2047, "VNH_ID"},
      {"get_profile:refuse", "play", 2047, "VNH_ID"},
      {"login:refuse", "play", 2047, "platform_login_start_button"},
      {"login:silent", "", 2047, "platform_login_start_button"},
      {"connection:refuse", "", 2047, "platform_login_start_button"},
      {"senduserdata:refuse", "", 2047, "platform_login_start_button"},
      {"getdbdata:silent", "", 2047, "platform_login_start_button"},
      {"messenger_ex_login:refuse", "", 2047, "platform_login_start_button"},
  };
  OnlineGame game;
  for (auto& c : cases) {
    SCOPED_TRACE(c.fault);
    const std::string fault = c.fault;
    if (!fault.empty()) ASSERT_TRUE(game.servers.Break(fault));
    if (*c.password) game.SignIn("veteran", c.password);
    if (c.text == 2047 && std::string(c.next) != "VNH_ID")
      game.Do("expect platform_login_start_button 5\npress platform_login_start_button");
    EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }, 30));
    EXPECT_EQ(game.Message(), GetText(c.text));
    game.CloseMessage();
    game.Do(std::string("expect ") + c.next + " 1");
    if (!fault.empty()) game.servers.Break(fault.substr(0, fault.find(':')) + ":well");
  }
  game.Do("press platform_login_start_button\nexpect Lobby_MainUI 20");
}
