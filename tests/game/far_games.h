#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "servers/app/servers.h"

// Several clients, each in a process of its own, and their servers in this one. All are on one clock: while one does
// something, time passes for the others, too.
class FarGames {
 public:
  struct Client {
    std::function<std::string(const std::string& line)> answer;  // "": the console does
    std::function<void()> live;                                  // before each frame
  };
  FarGames(size_t count, const Client& client);  // before this process has threads
  ~FarGames();                                   // there must have been no fault

  std::unique_ptr<servers::Servers> servers;

  std::string Ask(size_t game, const std::string& line);
  void Do(size_t game, const std::string& commands);  // one a line; each must succeed
  void Pass(int frames);

 private:
  struct Game {
    int process = 0, line = -1;
  };
  void PassFrame(size_t leader);
  void WaitForServers();
  std::vector<Game> games;
};
