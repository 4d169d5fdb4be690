#include "game/ground/network/game_net.h"

#include "engine/app/clock.h"
#include "engine/app/settings.h"
#include "engine/core/text.h"
#include "game/ground/network/lost_connection.h"
#include "messages/catalogue.h"

COMPONENT(GameNet, Component)

static const Setting sessionAddress{"session_address", "127.0.0.1", "where the game begins: the session server"};
static const Setting sessionPort{"session_port", 27930, 1, 65535, "of the session server"};
static const Setting gamePort{"game_port", 27931, 1, 65535,
                              "of the game servers, whose addresses the session server tells"};

// Logs a message, cut to a maximum length. Only the console shows these lines, not the terminal.
static void Note(const char* what, const Packet& packet) {
  constexpr size_t most = 300;
  std::string line = Describe(packet);
  if (line.size() > most) line = std::string(Utf16Prefix(line, most)) + "...";
  Log::Detail(fmt::format("{} : {}", what, line));
}

// ---- lobby

void NetContent::ConnectSessionServer() {
  Connect(sessionAddress.Text(), uint16_t(sessionPort.Number()), eServerType::SessionServer);
}
void NetContent::ConnectGameServer(std::string to) {
  Connect(std::move(to), uint16_t(gamePort.Number()), eServerType::GameServer);
}
void NetContent::Connect(std::string to, uint16_t at, eServerType server) {
  address = Trim(to);
  port = at;
  ConnectedServerType = server;
  connection.Connect(address, port);
}
void NetContent::Reconnect() { connection.Connect(address, port); }
void NetContent::Disconnect() {
  connection.Close();
  ConnectedServerType = eServerType::Unknown;
}

void NetContent::SendPacket(const Packet& packet) {
  Note("SendPacket", packet);
  if (!connection.Send(packet) && connection.IsClosedByServer()) SessionErrorChecker::InputErrorMsg(Lost::NobodyHears);
}
std::optional<Packet> NetContent::RecvPacket() {
  if (SessionErrorChecker::IsUp()) return {};
  std::optional<Packet> packet;
  if (handedOver.empty()) {
    packet = connection.Receive();
  } else {
    packet = std::move(handedOver.front());
    handedOver.pop_front();
  }
  if (!packet) return packet;
  Note("RecvPacket", *packet);
  if (heard) heard(*packet);
  return packet;
}

void NetContent::Check() {
  using Trouble = TcpConnection::Trouble;
  const Trouble trouble = connection.Check(Time::realNow);
  if (trouble == Trouble::NotConnected) SessionErrorChecker::InputErrorMsg(Lost::NoServer);
  if (trouble == Trouble::NotSent) SessionErrorChecker::InputErrorMsg(Lost::NotSent);
  if (trouble == Trouble::Broken) SessionErrorChecker::InputErrorMsg(Lost::Broken);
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
  constexpr uint16_t fromRequestToAnswer = 100;
  if (!receiver) return false;
  Packet answer{uint16_t(packet.id + fromRequestToAnswer), std::exchange(spare, {})};
  answer.payload = packet.payload;
  receiver(answer);
  spare = std::move(answer.payload);
  return true;
}

// ---- GameNet

void GameNet::Created() {
  Clock::Drive([self = Ref<GameNet>(this)](double) { return self && self->thread.WasUsed(); });
  Clock::WaitFor("connections", [self = Ref<GameNet>(this)] { return self && !self->thread.IsQuiet(); });
}
void GameNet::Initialize() {
  TCP.Disconnect();
  UDP.Disconnect();
  publicKey = std::async(std::launch::async, [] { return ClientKey().PublicKey(); });
}
void GameNet::Frame() { TCP.Check(); }
