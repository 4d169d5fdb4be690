// A client of the session server or a game server. Handlers use it to exchange typed messages.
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

  // For simulated faults: whether the current request shall be refused, or find everything full.
  bool SimulatesRefusal() const { return shared.faults.Of(server, request) == SimulatedFault::Refuse; }
  bool SimulatesFull() const { return shared.faults.Of(server, request) == SimulatedFault::Full; }
  void Complain(const std::string& what) { shared.journal.Complain(Name() + ": " + what); }

  void ComplainAboutLayout(const Packet& packet);
  bool IsClient() const { return stream; }  // false for bots
  uint32_t Address() const { return stream ? stream->Address() : 0; }
  bool IsLocal() const { return stream && stream->IsLocal(); }

  virtual std::string Name() const { return server; }     // for the log
  virtual bool Accepts(uint16_t) const { return true; }   // false = too early for this request
  virtual size_t MaxRequestSize() const { return 4096; }  // bytes; strangers could fill the memory with long ones
  virtual void OnConnected() {}                           // after connecting
  virtual void Leave() {}                                 // after disconnecting
  virtual void Receive(const Packet&) {}                  // a message to a bot, which has no stream

  Shared& shared;

 private:
  friend class FrameServer;
  void SendLate(std::string frame);            // as a simulated slow server does
  void Write(const std::string& bytes);        // arrives after the delay that the options ask for
  void Deliver(const std::string& bytes);      // arrives now, or after a simulated network failure
  bool IsNetworkDown() const;                  // during a simulated network failure
  void WaitForNetwork();                       // until it ends
  const std::string server;                    // the name used by SimulatedFaults
  std::string request;                         // short name of the current request
  Stream* stream = nullptr;                    // null after disconnecting, and for bots
  std::function<void(std::string_view)> read;  // splits received bytes into messages
  std::weak_ptr<std::string> lastLate;         // the last message of a slow server; null once it has left
  std::string unsent, unread;                  // held back during a simulated network failure
  bool isWaitingForNetwork = false;
};

// The possible layouts of a message. Messages with several specialise this; the first one that fits the bytes is used.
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
            client.ComplainAboutLayout(packet);
          }};
}

// Makes a handler from a function that takes the client and the typed message.
template <auto function>
Handler On() {
  return MakeHandler<function>(function);
}

// Accepts clients, splits what they send into messages and calls the handlers.
class FrameServer {
 public:
  FrameServer(Shared& shared, std::string name, std::function<std::shared_ptr<Connection>()> newClient)
      : shared(shared), name(std::move(name)), newClient(std::move(newClient)) {}

  void Add(const std::vector<Handler>& all);  // throws if a message has two handlers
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
