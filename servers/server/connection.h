// One client of the session server or of a game server, as a handler sees it: typed messages in, typed messages out.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "messages/frames.h"
#include "messages/identifiers.h"
#include "servers/server/shared.h"

namespace servers {

class Connection : public std::enable_shared_from_this<Connection> {
 public:
  Connection(Shared& shared, std::string server) : shared(shared), server(std::move(server)) {}
  virtual ~Connection() = default;

  template <class Message>
  void Send(const Message& message) {
    SendPacket(Pack(message));
  }
  void SendPacket(const Packet& packet);
  void Close() {
    if (stream) stream->Close();
  }

  // Somebody wants to see what clients make of such an answer to the request at hand.
  bool ShallBeRefused() const { return shared.troubles.Of(server, request) == Trouble::Refuse; }
  bool ShallFindItFull() const { return shared.troubles.Of(server, request) == Trouble::Full; }
  void Complain(const std::string& what) { shared.journal.Complain(Name() + ": " + what); }

  void ComplainOfLayout(const Packet& packet);
  bool IsClient() const { return stream; }  // else a bot
  bool ComesFrom(uint32_t address) const { return stream && stream->Address() == address; }

  virtual std::string Name() const { return server; }   // for the journal
  virtual bool Admits(uint16_t) const { return true; }  // false: the request comes too early
  virtual void Greet() {}                               // just connected
  virtual void Leave() {}                               // connected no longer
  virtual void Receive(const Packet&) {}                // of a bot, which has no line

  Shared& shared;

 private:
  friend class FrameServer;
  void WaitForLine();                          // which is dead
  const std::string server;                    // the name that troubles go by
  std::string request;                         // the one being handled, by its short name
  Stream* stream = nullptr;                    // none: gone, or a bot
  std::function<void(std::string_view)> read;  // cuts what has arrived into messages
  std::string unsent, unread;                  // while the line is dead
  bool waitsForLine = false;
};

// A message that comes in several layouts lists them; the first that fits the bytes is taken.
template <class Message>
inline const std::vector<Message> layouts = {Message{}};

struct Handler {
  uint16_t message;
  std::function<void(Connection&, const Packet&)> call;
};

template <auto function, class Client, class Message>
Handler MakeHandler(void (*)(Client&, const Message&)) {
  return {Message::id, [](Connection& connection, const Packet& packet) {
            auto& client = static_cast<Client&>(connection);
            for (Message message : layouts<Message>) {
              Unpack(packet.payload, message);
              if (Pack(message).payload == packet.payload) return function(client, message);
            }
            client.ComplainOfLayout(packet);
          }};
}

// What a server does with a request is a function of the client and the typed message.
template <auto function>
Handler On() {
  return MakeHandler<function>(function);
}

// Accepts clients, cuts what they send into messages and hands each to its function.
class FrameServer {
 public:
  FrameServer(Shared& shared, std::string name, std::function<std::shared_ptr<Connection>()> newClient)
      : shared(shared), name(std::move(name)), newClient(std::move(newClient)) {}

  void Add(const std::vector<Handler>& all);  // two for one message are a fault
  uint16_t Listen(const std::string& address, uint16_t port);
  void Handle(Connection& client, const Packet& packet);

 private:
  void Accept(Stream& stream);

  Shared& shared;
  std::string name;
  std::function<std::shared_ptr<Connection>()> newClient;
  std::map<uint16_t, Handler> handlers;
};

}  // namespace servers
