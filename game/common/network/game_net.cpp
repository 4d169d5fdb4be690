/*
 * Carries the client's traffic over one TCP connection for the lobby and one UDP connection for
 * the match, both run by the same socket thread. Packets that TCP.RecvPacket() returns come from
 * the injected queue first, then from the server. Lost connections go to SessionErrorChecker, and
 * receiving stops while it shows the message and returns to the title. Initialize() must run
 * before the key is used.
 */
#include "game/common/network/game_net.h"

#include "engine/app/clock.h"
#include "engine/app/settings.h"
#include "engine/core/text.h"
#include "game/common/network/lost_connection.h"
#include "messages/catalogue.h"

COMPONENT(GameNet, Component)

static const Setting sessionAddress{"session_address", "127.0.0.1", "address of the session server"};
static const Setting sessionPort{"session_port", 27930, 1, 65535, "port of the session server"};
static const Setting gamePort{"game_port", 27931, 1, 65535,
                              "port of the game servers; the session server sends their addresses"};

// Logs a message, cut to a maximum length. Only the console shows these lines, not the terminal.
static void LogPacket(const char* what, const Packet& packet) {
  constexpr size_t maxLength = 300;
  std::string line = Describe(packet);
  if (line.size() > maxLength) line = std::string(Utf16Prefix(line, maxLength)) + "...";
  Log::Detail(fmt::format("{} : {}", what, line));
}

// ---- lobby

void NetContent::ConnectSessionServer() {
  Connect(sessionAddress.Text(), uint16_t(sessionPort.Number()), eServerType::SessionServer);
}
void NetContent::ConnectGameServer(std::string newAddress) {
  Connect(std::move(newAddress), uint16_t(gamePort.Number()), eServerType::GameServer);
}
void NetContent::Connect(std::string newAddress, uint16_t newPort, eServerType server) {
  address = std::move(newAddress);
  port = newPort;
  // Set before the connection is up, so IsOffline() is false from the first attempt on, even after
  // a failure, until Disconnect().
  ConnectedServerType = server;
  connection.Connect(address, port);
}
void NetContent::Reconnect() { connection.Connect(address, port); }
void NetContent::Disconnect() {
  connection.Close();
  ConnectedServerType = eServerType::Unknown;
}

void NetContent::SendPacket(const Packet& packet) {
  LogPacket("SendPacket", packet);
  // A failed send alone isn't reported: while still connecting, the packet is just dropped, and
  // other problems come from Check(). IsClosedByServer() also needs an empty mailbox, so packets
  // that arrived before the close can be read first.
  if (!connection.Send(packet) && connection.IsClosedByServer())
    SessionErrorChecker::InputErrorMsg(ConnectionLoss::ClosedBeforeSending);
}
std::optional<Packet> NetContent::RecvPacket() {
  if (SessionErrorChecker::IsReported()) return {};
  std::optional<Packet> packet;
  if (injected.empty()) {
    packet = connection.Receive();
  } else {
    packet = std::move(injected.front());
    injected.pop_front();
  }
  if (!packet) return packet;
  LogPacket("RecvPacket", *packet);
  if (onReceived) onReceived(*packet);
  return packet;
}

void NetContent::Check() {
  using Problem = TcpConnection::Problem;
  const Problem problem = connection.Check(Time::realNow);
  if (problem == Problem::NotConnected) SessionErrorChecker::InputErrorMsg(ConnectionLoss::ConnectFailed);
  if (problem == Problem::NotSent) SessionErrorChecker::InputErrorMsg(ConnectionLoss::SendFailed);
  if (problem == Problem::Broken) SessionErrorChecker::InputErrorMsg(ConnectionLoss::NetworkError);
}

void SendPacket(const Packet& packet) {
  if (auto net = GameNet::Instance()) net->TCP.SendPacket(packet);
}

// ---- match

void MatchNet::SendPacket(const Packet& packet) {
  if (!LoopedBack(packet)) connection.Send(packet);
}
void MatchNet::SendPing(const Packet& packet) {
  if (!LoopedBack(packet)) connection.SendPing(packet);
}
bool MatchNet::LoopedBack(const Packet& packet) {
  constexpr uint16_t replyOffset = 100;
  if (!receiver) return false;
  // A request with id 5 is answered as id 105. The buffer is moved out of `spare` during the call,
  // so a receiver that sends again gets a fresh one and can't overwrite this reply.
  Packet reply{uint16_t(packet.id + replyOffset), std::exchange(spare, {})};
  reply.payload = packet.payload;
  receiver(reply);
  spare = std::move(reply.payload);
  return true;
}

// ---- GameNet

void GameNet::Created() {
  // Packets that are still waiting arrived after the last wait, and only the next one delivers them.
  Clock::OnStep(
      [self = Ref<GameNet>(this)](double) { return self && (self->thread.WasUsed() || self->TCP.Waiting() > 0); });
  // IsQuiet() also releases the packets that have arrived so far; without it, Receive() returns
  // nothing while the clock runs in steps.
  Clock::WaitFor("connections", [self = Ref<GameNet>(this)] { return self && !self->thread.IsQuiet(); });
}
void GameNet::Initialize() {
  TCP.Disconnect();
  UDP.Disconnect();
  // Replacing a key that is still being created waits for its task, because the last future of
  // std::async blocks when it is released.
  key = std::async(std::launch::async, [] { return ClientKey(); });
}
void GameNet::SetServerPublicKey(const std::vector<uint8_t>& encrypted) {
  // Blocks until the key is ready. If decryption fails, the previous ServerPublicKey stays.
  if (auto decrypted = key.get().Decrypt(encrypted)) ServerPublicKey = std::move(*decrypted);
}
void GameNet::Frame() { TCP.Check(); }
