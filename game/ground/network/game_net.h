#pragma once
#include <deque>
#include <functional>
#include <future>

#include "game/ground/data/singleton.h"
#include "game/ground/network/tcp_connection.h"
#include "game/ground/network/udp_connection.h"
#include "messages/key_exchange.h"

// The connection for everything but the match itself: to the session server first, then to a game server. A broken one
// is shown to the player, whom only the title can help then.
class NetContent {
 public:
  ENUM_IN(eServerType, int, Unknown, LobbyServer, GameServer, SessionServer, LoginServer)
  eServerType ConnectedServerType = eServerType::Unknown;

  explicit NetContent(SocketThread& thread) : connection(thread) {}

  // Goes on beside the frames.
  void ConnectSessionServer();
  void ConnectGameServer(std::string address);
  void Reconnect();  // to the same server
  void Disconnect();
  bool IsConnected() const { return connection.IsConnected(); }
  bool IsConnecting() const { return connection.IsConnecting(); }
  bool IsClosedByServer() const { return connection.IsClosedByServer(); }
  std::string OwnAddress() const { return connection.OwnAddress(); }
  void SendPacket(const Packet& packet);
  std::optional<Packet> RecvPacket();
  size_t Waiting() const { return connection.Waiting() + handedOver.size(); }  // packets
  void Check();

  // For tests with random input: what is handed over arrives as if the server had sent it, and what arrives is told.
  void HandOver(Packet packet) { handedOver.push_back(std::move(packet)); }
  static inline std::function<void(const Packet&)> heard;

 private:
  std::deque<Packet> handedOver;
  void Connect(std::string to, uint16_t at, eServerType server);
  TcpConnection connection;
  std::string address;
  uint16_t port = 0;
};

// The connection to the match server.
class MatchNet {
 public:
  explicit MatchNet(SocketThread& thread) : connection(thread) {}
  void Connect(const std::string& address, uint16_t port) { connection.Connect(address, port); }
  void Disconnect() { connection.Close(); }
  void SendPacket(const Packet& packet);
  void SendPing(const Packet& packet);
  std::optional<Packet> RecvPacket() { return connection.Receive(); }
  int Latency() const { return connection.Latency(); }

  // Whoever trains alone has no server: while there is a receiver, it gets what is sent at once, as the answer to it.
  void LoopBack(std::function<void(const Packet& answer)> to) { receiver = std::move(to); }

 private:
  bool LoopedBack(const Packet& packet);
  UdpConnection connection;
  std::function<void(const Packet&)> receiver;
  std::vector<uint8_t> spare;  // the memory of the last answer, for the next one
};

struct GameNet : MonoSingleTon<GameNet> {
  static constexpr int eventserial = 1909;  // what the requests of the event pages begin with

 private:
  SocketThread thread;  // before its connections

 public:
  NetContent TCP{thread};
  MatchNet UDP{thread};
  std::string dedicate_server_ip;  // of the coming match
  uint16_t dedicate_port = 0;

  void Initialize();  // for a new sign-in: no connection and a new key
  const std::vector<uint8_t>& GetRSAPublicKey() const { return publicKey.get(); }
  void Created() override;
  void Frame() override;

 private:
  std::shared_future<std::vector<uint8_t>> publicKey;
};

// Sends a message on the lobby's connection and notes it in the log; nothing happens while there is none.
void SendPacket(const Packet& packet);
template <class Message>
void Send(const Message& message) {
  SendPacket(Pack(message));
}
