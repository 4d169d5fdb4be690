// The server that a client connects to first: it checks the account and names a game server.
#pragma once
#include "localserver/server/connection.h"

namespace localserver {

class SessionServer {
 public:
  explicit SessionServer(Shared& shared);
  uint16_t Listen(const std::string& address, uint16_t port) { return frames.Listen(address, port); }

 private:
  FrameServer frames;
};

}  // namespace localserver
