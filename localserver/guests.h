// Players of the servers' own, so that one person alone can see every state of a room. They ask the server for
// everything just as clients do: some keep rooms of their own, the others come to rooms in which there is a client.
#pragma once
#include <memory>
#include <vector>

#include "localserver/game_server.h"

namespace localserver {

class Guests {
 public:
  explicit Guests(GameServer& server);

 private:
  struct Guest;

  void Live();
  void Live(Guest& guest);
  void LiveOutside(Guest& guest);
  void LiveAsCaptain(Guest& guest);
  void LiveAsMember(Guest& guest);
  void CreateOwnRoom(Guest& guest);
  bool HasClient(const Room& room) const;
  bool WantsCompany(const Room& room) const;

  GameServer& server;
  std::vector<std::shared_ptr<Guest>> guests;
};

}  // namespace localserver
