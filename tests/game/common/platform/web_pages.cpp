#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/app/console.h"
#include "engine/app/preferences.h"
#include "engine/app/settings.h"
#include "engine/web/web.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/platform/texts.h"
#include "game/common/platform/varn_id_script.h"
#include "game/common/platform/web_view_manager.h"
#include "game/common/ui/message_boxes.h"
#include "messages/sign_in_token.h"
#include "online_game.h"
#include "servers/base/tls.h"
#include "servers/base/web_server.h"

struct Popup_ForcedExitMessageUI;

namespace {

std::string Shown(const WebPage& page) {
  std::string all;
  for (const WebPage::Part& part : page.parts)
    all += fmt::format("{}:{}{}{}{}; ", int(part.kind), part.name, part.text, part.address.empty() ? "" : " -> ",
                       part.address);
  return all;
}
void OpenWebsite(OnlineGame& game) {
  game.Do("expect varnID_Login_button 5\npress varnID_Login_button\nexpect website 5\npress website\nexpect submit 9");
}
void SignInThere(OnlineGame& game, const std::string& name, const std::string& password) {
  game.Do("type WebPart[2]/field " + name + "\ntype WebPart[3]/field " + password + "\npress submit");
}

}  // namespace

TEST(WebPage, ShowsTextLinksAndForms) {
  const std::string here = "https://yard.example/pages/news.html?day=2";
  const std::pair<std::string, std::string> cases[] = {
      {"<title>no</title><h1>A &amp; B</h1>one\n <b>two</b><script>if (a < b) no()</script> three<!-- no <p> --><p>&#3585;&lt;i&gt;",
       "0:A & B; 1:one two three; 1:ก<i>; "},
      {"<a href='more.html#top'>More</a><A HREF=/shop>Shop</A><a href=\"?day=3\">3</a><a href=\"saltyard://x?y=1\">x</a>",
       "2:More -> https://yard.example/pages/more.html; 2:Shop -> https://yard.example/shop; "
       "2:3 -> https://yard.example/pages/news.html?day=3; 2:x -> saltyard://x?y=1; "},
      {"<form action=\"/in\"><input name=id value=ann><input type=password name=p><button>Go</button></form>",
       "3:idann -> https://yard.example/in; 4:p -> https://yard.example/in; 6:Go -> https://yard.example/in; "},
      {"<img src=\"harbour.png\" alt=\"\">", "7: -> https://yard.example/pages/harbour.png; "},
      {"<a href=\"x", ""},
      {"<!-- <p>never ends", ""},
      {"a<b", "1:a; "},
      {"&#xffffffff; &nothing; \xff", "1:\xEF\xBF\xBD &nothing; \xEF\xBF\xBD; "},
  };
  for (auto& [html, shown] : cases) EXPECT_EQ(Shown(WebPage::Read(html, here)), shown) << html;
  EXPECT_EQ(WebPage::Read("<meta http-equiv=refresh content='0; URL=next.html'>", here).next,
            "https://yard.example/pages/next.html");
  std::string much;
  for (int i = 0; i < 100000; ++i) much += "<p>x";
  EXPECT_LE(WebPage::Read(much, here).parts.size(), 300u);
}

TEST(Website, SignsInWithTheSameAccount) {
  OnlineGame game;
  OpenWebsite(game);
  SignInThere(game, "veteran", "wrong");
  EXPECT_TRUE(game.ShowsText("Wrong password."));
  game.Do("press WebViewController/close\nexpect varnID_Login_button 5");
  OpenWebsite(game);
  SignInThere(game, "veteran", "play");
  game.Start();
  game.Do("expect Lobby_MainUI 20");
  EXPECT_EQ(UserInfo::User().nick, "Veteran");
  EXPECT_EQ(UserInfo::User().User_email, "veteran@saltyard.example");
  EXPECT_EQ(VarnIDScript::Instance()->User().CodeName, "veteran");
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
}

TEST(Website, BreaksLinesLikeTheGame) {
  OnlineGame game;
  TLanguageManager::ChangeLanguage(TLanguageManager::Language::Thai);  // its text has line breaks
  const std::string refusal = GetText(Texts::wrongPassword);
  ASSERT_NE(refusal.find('\n'), refusal.npos);
  OpenWebsite(game);
  SignInThere(game, "veteran", "wrong");
  EXPECT_TRUE(game.ShowsText(refusal.substr(0, refusal.find('\n'))));
  World::Root().Each<Label>([](Label& label) { EXPECT_EQ(label.text.find("\\n"), std::string::npos) << label.text; });
}

TEST(Website, SignsInAfter2038) {  // when the time no longer fits into 32 bits
  OnlineGame game({.date = "2038-02-01"});
  OpenWebsite(game);
  SignInThere(game, "recruit", "play");
  game.Start();
  game.Do("expect Lobby_MainUI 20");
}

// A page can claim anything. Without proof, the sign-in page opens again.
TEST(Website, RefusesSignInsWithoutAValidToken) {
  OnlineGame game;
  const std::string secret = Settings::Text("identity_secret");
  const int now = int(std::time(nullptr));
  using Arguments = std::map<std::string, std::string>;
  const std::pair<const char*, Arguments> cases[] = {
      {"no result", {{"access_token", VarnIDLoginInfo{"veteran", now + 300}.Sign(secret)}}},
      {"no token", {{"result", "true"}}},
      {"forged", {{"result", "true"}, {"access_token", VarnIDLoginInfo{"veteran", now + 300}.Sign("guess")}}},
      {"expired", {{"result", "true"}, {"access_token", VarnIDLoginInfo{"veteran", now - 300}.Sign(secret)}}},
      {"not signed", {{"result", "true"}, {"access_token", "eyJhbGciOiJub25lIn0.eyJzdWIiOiJ2ZXRlcmFuIn0."}}},
      {"not from the page",
       {{"result", "true"}, {"access_token", VarnIDLoginInfo{"veteran", now + 300}.Sign(secret)}}}};
  OpenWebsite(game);
  for (auto& [what, arguments] : cases) {
    SCOPED_TRACE(what);
    World::FindComponent<SimulatedWebView>()->onMessage({"signed-in", arguments});
    EXPECT_TRUE(game.ShowsText(GetText(Texts::websiteFailed)));
    EXPECT_NE(Console::Run("expect platform_login_start_button 0"), "ok");
    game.Do("press TextUI/[\"" + GetText(Texts::signIn, true) + "\"]\nexpect submit 9");
  }
  SignInThere(game, "recruit", "play");
  game.Do("expect platform_login_start_button 5");
  const std::string log = Console::Run("log") + Console::Run("tree");
  for (const std::string& hidden : {secret, std::string("eyJ"), std::string("=play")})
    EXPECT_EQ(log.find(hidden), log.npos);
}

// ---- pages in the lobby

TEST(Website, CanBeNavigatedAndClosed) {
  OnlineGame game({.date = "2026-12-24 18:00"});
  game.EnterLobby("recruit");
  const auto open = [&] { game.Do("press menu\nwait 30\npress news\nexpect link[0] 5"); };
  open();
  game.Do("press link[0]\nwait 20");
  EXPECT_TRUE(game.ShowsText("The machine is yours alone"));
  game.Do("press back\nwait 20");
  EXPECT_TRUE(game.ShowsText("News from the yard"));
  UIManager::OpenUI(ScreenOf<Popup_ForcedExitMessageUI>());  // by the server
  game.Do("key back\nwait 20");
  EXPECT_FALSE(UIManager::IsOpen<Popup_ForcedExitMessageUI>());
  EXPECT_TRUE(UIManager::IsOpen<WebViewController>()) << "below the notice";
  game.Do("press not_today\nkey back\nwait 20");
  EXPECT_FALSE(UIManager::IsOpen<WebViewController>());
  EXPECT_EQ(Preferences::Int("WebItemOpenCheck"), 0);
  EXPECT_EQ(Preferences::Int("WebItemOpenDate"), 20261224);
  TLanguageManager::ChangeLanguage(TLanguageManager::Language::Thai);
  game.Do("press news\nwait 20");
  EXPECT_TRUE(game.ShowsText("ข่าวจาก Saltyard"));
}

// Whatever is wrong with a page, the player is told and can leave it.
TEST(Website, WithEndlessPagesCanBeClosed) {
  OnlineGame game;
  servers::Network network(servers::Network::Time::Real);
  const servers::Authority authority("127.0.0.1", "");
  const servers::SimulatedFaults faults;
  servers::WebServer web(network, authority, faults);
  int loops = 0;
  web.On("/much", "", "", [](auto&) { return servers::WebAnswer{std::string(20 << 20, 'x')}; });
  web.On("/loop", "", "", [&](auto&) {
    return servers::WebAnswer{fmt::format("round {}<meta http-equiv=refresh content=\"0; url=/loop\">", ++loops)};
  });
  const std::string host = fmt::format("https://127.0.0.1:{}", web.Listen("127.0.0.1", 0));
  network.Start();
  Web::Trust(authority.Certificate());
  const std::pair<const char*, std::string> cases[] = {
      {"/much", GetText(Texts::noPage)}, {"/loop", "round 10"}, {"/loop", "round 20"}};
  for (auto& [path, text] : cases) {
    WebViewManager::Instance()->OpenWebView(host + path, 0, 0, 0, 0);
    EXPECT_TRUE(game.ShowsText(text)) << text;
  }
  game.Do("key back\nwait 20\nexpect varnID_Login_button 5");
  network.Stop();

  Web::Trust(game.servers.TrustedCertificate());
  game.servers.Break("pages:silent");
  WebViewManager::Instance()->OpenWebView(Settings::Text("notice_page"), 0, 0, 0, 0);
  EXPECT_TRUE(game.ShowsText(GetText(Texts::loading)));
  EXPECT_TRUE(game.ShowsText(GetText(Texts::noPage)));
  game.Do("key back\nwait 20\nexpect varnID_Login_button 5");
}
