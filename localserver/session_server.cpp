#include "localserver/session_server.h"

#include "game/messages/login.h"

namespace localserver {

namespace {

struct Visitor : Connection {
  using Connection::Connection;
  void Greet() override { Send(ConnectAck{}); }
};

}  // namespace

SessionServer::SessionServer(const Surroundings& around)
    : frames(around, "session", [around] { return std::make_shared<Visitor>(around, "session"); }) {}

}  // namespace localserver
