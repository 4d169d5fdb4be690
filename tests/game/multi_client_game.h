#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "online_game.h"

// Several clients, each in its own process, with their servers in this one. They share one clock: while one runs a
// command, time passes for the others as well. The command "quit" restarts a client.
class MultiClientGame {
 public:
  struct Client {
    std::function<std::string(const std::string& line)> answer;  // an empty reply leaves the line to the console
    std::function<void()> update;                                // called before each frame
    StartOptions begin = {};                                     // device, size and settings
  };
  // Forks, so this process must not have threads yet.
  MultiClientGame(size_t count, const Client& client,
                  const servers::Options& options = servers::Options::ForTests(CONTENT_FOLDER));
  ~MultiClientGame();  // fails the test if there was a fault

  std::unique_ptr<servers::Servers> servers;

  std::string Ask(size_t game, const std::string& line);
  void Do(size_t game, const std::string& commands);  // one per line; each must succeed
  void Pass(int frames);

 private:
  struct Game {
    int process = 0, line = -1;
  };
  void PassFrame(size_t leader);
  void WaitForServers();
  std::vector<Game> games;
};
