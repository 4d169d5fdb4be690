#pragma once
#include <filesystem>

#include "engine/core/world.h"
#include "engine/input/devices.h"
#include "servers/app/servers.h"

// How a game begins, and how far it comes by itself.
struct Begin {
  std::string managerLine;       // what the manager file says; empty: that all is well
  std::vector<std::string> set;  // settings
  std::string fault;             // of the servers
  const char* first = "LoginUI";
  engine::DeviceKind device = engine::DeviceKind::Desktop;
  glm::ivec2 size{1920, 1080};  // of the device
  std::string date;             // "2026-12-24 18:00", in UTC; empty: now
};

std::filesystem::path DataFolder();                                  // of this process
void ShowTitle(const Begin& begin, const std::string& certificate);  // of servers that the settings name

// The client together with the servers it needs, in one process and on one clock. It is played as a person would play.
class OnlineGame {
 public:
  explicit OnlineGame(const Begin& begin = {});
  ~OnlineGame();  // there must have been no fault

  servers::Servers servers;

  void Do(const std::string& commands);  // of the console, one a line; each must succeed
  template <class Condition>
  bool Until(Condition condition, double seconds = 15) {
    for (double end = engine::Time::now + seconds; engine::Time::now < end && !condition();) Do("wait 1");
    return condition();
  }

  bool Reads(const std::string& text);  // the player, anywhere on the screen, within half a minute
  std::string Message();                // what the message box says; "" when there is none
  void CloseMessage();
  void ReturnToTitle();

  void Mend(const std::string& fault);  // ends what servers.Break began

  void SignIn(const std::string& name, const std::string& password = "play");
  void Start();          // once signed in
  void BackFromMatch();  // into the room, as after its end
  void EnterLobby(const std::string& name);
};
