#pragma once
#include <filesystem>

#include "engine/core/world.h"
#include "engine/input/devices.h"
#include "servers/app/servers.h"

// How to start a game, and the first screen to wait for.
struct StartOptions {
  std::string managerLine;       // line of the manager file; empty = the default, which lets players in
  std::vector<std::string> set;  // settings
  std::string fault;             // server fault, see Servers::Break
  const char* first = "LoginUI";
  engine::DeviceKind device = engine::DeviceKind::Desktop;
  glm::ivec2 size{1920, 1080};        // of the device
  double delay = 0;                   // seconds until messages from session and game servers arrive
  std::string date;                   // "2026-12-24 18:00" in UTC; empty = now
  double (*frameLength)() = nullptr;  // seconds of the next frame; null = always 1/60
};

std::filesystem::path DataFolder();                                         // of this process
void ShowTitle(const StartOptions& begin, const std::string& certificate);  // the settings name the servers

// The client and its servers in one process and on one clock. Tests play it as a person would.
class OnlineGame {
 public:
  explicit OnlineGame(const StartOptions& begin = {});
  ~OnlineGame();  // fails the test if there was a fault

  servers::Servers servers;

  void Do(const std::string& commands);  // console commands, one per line; each must succeed
  template <class Condition>
  bool Until(Condition condition, double seconds = 15) {
    for (double end = engine::Time::now + seconds; engine::Time::now < end && !condition();) Do("wait 1");
    return condition();
  }

  bool ShowsText(const std::string& text);  // waits up to 30 seconds for the text, anywhere on the screen
  std::string Message();                    // text of the message box; empty if there is none
  void CloseMessage();
  void ReturnToTitle();

  void EndFault(const std::string& fault);  // ends a fault of servers.Break

  void SignIn(const std::string& name, const std::string& password = "play");
  void Start();            // after signing in
  void ReturnFromMatch();  // to the lobby, as after the end of a match
  void EnterLobby(const std::string& name);
};
