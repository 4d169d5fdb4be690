#include <gtest/gtest.h>

#include <filesystem>

#include "game/ground/data/texts.h"
#include "game/ground/network/game_net.h"
#include "game/ground/network/lost_connection.h"
#include "game/ground/scenes/load_scene_manager.h"
#include "game/ground/ui/message_boxes.h"
#include "game/lobby/common/texts.h"
#include "messages/sign_in.h"
#include "online_game.h"

static size_t Entries(const char* folder) {
  return size_t(std::distance(std::filesystem::directory_iterator(folder), std::filesystem::directory_iterator()));
}

// A server that hangs up says nothing by that. The player is told when something can no longer be sent.
TEST(LostConnection, IsToldAndLeadsToTheTitle) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.servers.Break("platform_serverlist:cut");
  game.Do("press ServerText\nwait 60");
  EXPECT_EQ(game.Message(), GetText(Texts::connectionLost)) << "at once";
  game.servers.Break("session:refuse");
  game.CloseMessage();
  EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); })) << "there is nobody to connect to";
  game.servers.Break("session:well");
  game.CloseMessage();
  game.Do("expect LoginUI 20");
}

// Another scene changes nothing about that.
TEST(LostConnection, IsToldAgainInTheNextScene) {
  OnlineGame game;
  game.EnterLobby("veteran");
  SessionErrorChecker::InputErrorMsg(Lost::NotSent);
  game.Do("wait 2");
  LoadSceneManager::instance->LoadScene(eSceneType::Missle);
  game.Do("wait 2");
  EXPECT_EQ(game.Message(), GetText(Texts::connectionLost) + "\n- ErrorCode 04 -");
  game.CloseMessage();
  game.Do("expect LoginUI 30");
  EXPECT_EQ(game.Message(), "");
}

// Whoever signs in elsewhere ends the game here, and the player reads why.
TEST(Account, IsPlayedInOnePlace) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.servers.Tell("veteran", ForcedDisconnectUserAck{});
  game.Do("wait 2");
  EXPECT_EQ(game.Message(), GetText(Texts::gameWillClose));
  game.servers.Break("platform_serverlist:cut");
  for (int i = 0; i < 2; ++i) {
    Send(PlatformServerListReq{});
    game.Do("wait 2");
  }
  EXPECT_EQ(game.Message(), GetText(Texts::gameWillClose)) << "that the connection is lost is no news";
  game.CloseMessage();
  EXPECT_TRUE(game.Until([] { return Application::IsQuitting(); }));
}

TEST(Title, CanBeReturnedToForEver) {
  OnlineGame game;
  size_t objects = 0, threads = 0, files = 0;
  for (int i = 0; i < 10; ++i) {
    game.EnterLobby("veteran");
    game.ReturnToTitle();
    GameNet::Instance()->GetRSAPublicKey();  // is made by a thread of its own
    game.Do("wait 10");
    if (i != 1) continue;  // by then everything has been made that stays
    objects = Object::Count();
    threads = Entries("/proc/self/task");
    files = Entries("/proc/self/fd");
  }
  EXPECT_EQ(Object::Count(), objects);
  EXPECT_LE(Entries("/proc/self/task"), threads);
  EXPECT_LE(Entries("/proc/self/fd"), files);  // another test may have left one that closes late
}
