// The server that clients connect to first. It checks the account and assigns a game server.
#pragma once
#include "servers/server/connection.h"

namespace servers {

class SessionServer {
 public:
  explicit SessionServer(Shared& shared);
  uint16_t Listen(const std::string& address, uint16_t port) { return frames.Listen(address, port); }

 private:
  FrameServer frames;
};

}  // namespace servers
