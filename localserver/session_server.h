// The server that a client connects to first: it checks the account and hands out a game server.
#pragma once
#include "localserver/connection.h"

namespace localserver {

class SessionServer {
 public:
  explicit SessionServer(const Surroundings& around);
  uint16_t Listen(const std::string& address, uint16_t port) { return frames.Listen(address, port); }

 private:
  FrameServer frames;
};

}  // namespace localserver
