// So that one person alone can see every state of a room. They ask the server for everything just as clients do: some
// keep rooms of their own, the others come to rooms in which there is a client.
#pragma once
#include <memory>
#include <vector>

#include "localserver/game_server.h"

namespace localserver {

class Bots {
 public:
  explicit Bots(GameServer& server);

 private:
  struct Bot;

  void Live();
  void Live(Bot& bot);
  void LiveOutside(Bot& bot);
  void LiveAsCaptain(Bot& bot);
  void LiveAsMember(Bot& bot);
  void CreateOwnRoom(Bot& bot);
  bool HasClient(const Room& room) const;
  bool WantsCompany(const Room& room) const;

  GameServer& server;
  std::vector<std::shared_ptr<Bot>> bots;
};

}  // namespace localserver
