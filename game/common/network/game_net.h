#pragma once
#include <deque>
#include <functional>
#include <future>

#include "game/common/data/singleton.h"
#include "game/common/network/tcp_connection.h"
#include "game/common/network/udp_connection.h"
#include "messages/key_exchange.h"

// The connection for everything except the match: first to the session server, then to a game server. If it breaks, the
// player is told and can only return to the title.
class NetContent {
 public:
  ENUM_IN(eServerType, int, Unknown, LobbyServer, GameServer, SessionServer, LoginServer)
  eServerType ConnectedServerType = eServerType::Unknown;

  explicit NetContent(SocketThread& thread) : connection(thread) {}

  // Connecting doesn't block; see IsConnecting().
  void ConnectSessionServer();
  void ConnectGameServer(std::string address);
  void Reconnect();  // to the same server
  void Disconnect();
  // Not even trying to connect, as in practice on a map that was opened without servers.
  bool IsOffline() const { return ConnectedServerType == eServerType::Unknown; }
  bool IsConnected() const { return connection.IsConnected(); }
  bool IsConnecting() const { return connection.IsConnecting(); }
  bool IsReceiving() const { return connection.IsReceiving(); }
  bool IsClosedByServer() const { return connection.IsClosedByServer(); }
  std::string OwnAddress() const { return connection.OwnAddress(); }
  void SendPacket(const Packet& packet);
  std::optional<Packet> RecvPacket();
  size_t Waiting() const { return connection.Waiting() + injected.size(); }  // number of packets
  void Check();

  // For fuzz tests: packets handed over arrive as if the server had sent them, and `onReceived` gets every received
  // packet.
  void Inject(Packet packet) { injected.push_back(std::move(packet)); }
  static inline std::function<void(const Packet&)> onReceived;

 private:
  std::deque<Packet> injected;
  void Connect(std::string newAddress, uint16_t newPort, eServerType server);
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

  // Solo training has no server. While a receiver is set, it immediately gets everything sent, in the form of the
  // reply.
  void LoopBack(std::function<void(const Packet& answer)> to) { receiver = std::move(to); }

 private:
  bool LoopedBack(const Packet& packet);
  UdpConnection connection;
  std::function<void(const Packet&)> receiver;
  std::vector<uint8_t> spare;  // buffer of the last reply, reused for the next one
};

struct GameNet : MonoSingleTon<GameNet> {
  static constexpr int eventserial = 1909;  // first field in the requests of the event pages

 private:
  SocketThread thread;  // declared before its connections, so that it outlives them

 public:
  NetContent TCP{thread};
  MatchNet UDP{thread};
  std::string dedicate_server_ip;  // for the upcoming match
  uint16_t dedicate_port = 0;
  std::vector<uint8_t> ServerPublicKey;  // of the game server that the player last changed to

  void Initialize();  // for a new sign-in: closes the connections and creates a new key
  std::vector<uint8_t> GetRSAPublicKey() const { return key.get().PublicKey(); }
  void SetServerPublicKey(const std::vector<uint8_t>& encrypted);
  void Created() override;
  void Frame() override;

 private:
  std::shared_future<ClientKey> key;
};

// Sends a message over the lobby's connection and logs it. Without a connection it is dropped.
void SendPacket(const Packet& packet);
template <class Message>
void Send(const Message& message) {
  SendPacket(Pack(message));
}
