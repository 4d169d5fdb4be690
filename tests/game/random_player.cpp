#include <gtest/gtest.h>

#include <cstdlib>
#include <random>

#include "engine/app/console.h"
#include "engine/ui/find.h"
#include "game/common/data/user_info.h"
#include "game/common/network/lost_connection.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/message_boxes.h"
#include "messages/identifiers.h"
#include "messages/match_start.h"
#include "messages/rooms.h"
#include "online_game.h"
#include "servers/rooms/room.h"

struct Lobby_MainUI;
struct Lobby_WaitingRoomUI;

using namespace engine;

// Presses random controls in the lobby while server faults come and go.
class RandomPlayer {
 public:
  explicit RandomPlayer(uint64_t seed) : random(seed) { game.EnterLobby("veteran"); }

  void Play(int presses) {
    for (int i = 0; i < presses; ++i) {
      if (random() % 20 == 0) ChangeFault();
      if (random() % 10 == 0) LetAnnAct();
      PressSomething();
      game.Do("wait " + std::to_string(random() % 4 ? 1 + random() % 10 : random() % 200));
      if (!InLobby()) ReturnToLobby();
    }
  }

  // Once all faults have ended, client and servers must agree on the player's room, and there must be something to
  // press.
  void Settle() {
    EndFault();
    game.Do("wait 600");  // until closed connections are noticed
    EXPECT_TRUE(game.Until([&] { return !IsWaiting() || SessionErrorChecker::IsShown(); }, 60)) << Report();
    if (SessionErrorChecker::IsShown()) game.CloseMessage();
    game.Do("wait 1");
    if (!InLobby()) ReturnToLobby();
    EXPECT_TRUE(game.Until([&] { return UserInfo::Room().room_id == game.servers.WhereIs("veteran").room; }, 30))
        << Report();
    EXPECT_FALSE(Pressable().empty()) << Report();
  }

 private:
  static bool InLobby() {
    return UIManager::GetUI(ScreenOf<Lobby_MainUI>(), false) && !LoadSceneManager::instance->isChanging;
  }
  static bool IsWaiting() { return LoadSceneManager::instance->isChanging || UIManager::IsOpen<Popup_LoadingUI>(); }

  // Ann has a room that the player may join, and acts as its captain.
  void LetAnnAct() {
    const uint16_t me = UserInfo::User().id;
    const std::pair<const char*, std::function<void()>> actions[] = {
        {"opens a room",
         [&] { game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4, .intrude = true}); }},
        {"invites him",
         [&] {
           game.servers.Ask("ann", InvitationReq{me, "come"});
         }},
        {"removes him", [&] { game.servers.Ask("ann", ForcedLeaveRoomReq{me}); }},
        {"starts a match", [&] { game.servers.Ask("ann", GameStartReq{}); }},
        {"leaves", [&] { game.servers.Ask("ann", LeaveRoomReq{}); }},
    };
    auto& [what, act] = actions[random() % 2 ? 0 : random() % std::size(actions)];
    Log(std::string("! ann ") + what);
    act();
    if (!UIManager::IsOpen<Lobby_WaitingRoomUI>()) return;
    game.Do("wait 10");
    for (const char* press : {"press WaitingRoomOBJ", "press Lobby_WaitingRoomUI/join"}) {
      Log(press);
      Console::Run(press);
    }
  }

  void ChangeFault() {
    static const char* const faults[] = {"game:slow",        "game:silent",   "game:cut",          "game:full",
                                         "game:refuse",      "session:cut",   "createroom:silent", "enterroom:silent",
                                         "leaveroom:silent", "session:refuse"};
    EndFault();
    if (random() % 3 == 0) return;
    if (random() % 8 == 0) return LoseAllServers();
    fault = faults[random() % std::size(faults)];
    Log("! " + fault);
    game.servers.Break(fault);
  }
  void LoseAllServers() {
    constexpr int seconds = 15;
    const char* const faultsOfAll[] = {"game:cut", "session:refuse", "manager:refuse", "identity:refuse"};
    Log("! all servers are away");
    for (const char* one : faultsOfAll) game.servers.Break(one);
    for (int second = 0; second < seconds; ++second) {
      if (InLobby() || !game.Message().empty()) PressSomething();
      game.Do("wait 60");
    }
    for (const char* one : faultsOfAll) game.EndFault(one);
    EXPECT_FALSE(Application::IsQuitting()) << Report();
  }
  void EndFault() {
    if (!fault.empty()) game.EndFault(fault);
    fault.clear();
  }

  std::vector<std::string> Pressable() {
    std::vector<std::string> all;
    for (const ShownElement& one : ListShown())
      if (one.type != "Label") {
        const Found found = FindShown(one.path);
        if (found.element && WhyNotPressed(*found.element).empty()) all.push_back(one.path);
      }
    return all;
  }
  void PressSomething() {
    if (game.Message() == TLanguageManager::GetText(Texts::wantToQuit))
      return UIManager::GetUI<TextUI>(false)->Onclick_Cancel();
    const std::vector<std::string> all = Pressable();
    const bool back = random() % 15 == 0 || all.empty();
    const std::string what = back ? "key back" : "press " + all[random() % all.size()];
    Log(what);
    Console::Run(what);
  }

  // Returns to the lobby from the title, or from a match.
  void ReturnToLobby() {
    Log("comes back");
    EndFault();
    for (int step = 0; step < 60 && !InLobby(); ++step) {
      if (IsWaiting()) {
        game.Do("wait 60");
      } else if (LoadSceneManager::instance->currentScene != eSceneType::Title) {
        const auto [room, server] = game.servers.WhereIs("veteran");
        if (room && game.servers.FindRoom(room, server)->status == Room_Info::Playing)
          game.servers.EndMatch(room, server);
        if (Console::Run("press ResultUI/exit") != "ok") game.Do("wait 600");
      } else if (Console::Run("press platform_login_start_button") != "ok") {
        if (Console::Run("expect varnID_Login_button 0") == "ok") game.SignIn("veteran");
        else PressSomething();
      }
      game.Do("wait 60");
    }
    EXPECT_TRUE(InLobby()) << Report();
  }

  void Log(std::string what) { done.push_back(std::move(what)); }
  std::string Report() {
    std::string all = "after";
    for (size_t i = done.size() > 25 ? done.size() - 25 : 0; i < done.size(); ++i) all += "\n  " + done[i];
    all += "\nroom " + std::to_string(UserInfo::Room().room_id) + ", for the servers " +
           std::to_string(game.servers.WhereIs("veteran").room);
    return all + "\n" + Console::Run("tree");
  }

  OnlineGame game;
  std::mt19937_64 random;
  std::string fault;
  std::vector<std::string> done;
};

TEST(RandomPlayer, CanAlwaysContinueAndAgreesWithTheServers) {
  const char* seed = std::getenv("RANDOM_PLAYER_SEED");
  RandomPlayer player(seed ? std::strtoull(seed, nullptr, 10) : 1);
  for (int round = 0; round < 3; ++round) {
    player.Play(50);
    player.Settle();
  }
}
