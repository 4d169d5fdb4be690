#include "servers/server/connection.h"

#include <cctype>

#include "messages/catalogue.h"

namespace servers {

namespace {
std::string_view Text(const std::vector<uint8_t>& bytes) {
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}
}  // namespace

void Connection::SendPacket(const Packet& packet) {
  if (!stream) return Receive(packet);
  const SimulatedFault fault = shared.faults.Of(server, request);
  shared.journal.Log(Name() + " < " + Describe(packet) + (fault == SimulatedFault::None ? "" : " (simulated fault)"));

  std::string frame(Text(ToTcpFrame(packet)));
  switch (fault) {
    case SimulatedFault::Silent:
      return;
    case SimulatedFault::Slow:
      return SendLate(std::move(frame));
    case SimulatedFault::Cut:
      stream->Send(frame.substr(0, frame.size() / 2));
      return stream->Close();
    case SimulatedFault::Rubbish:
      return stream->Send(packet.payload.empty() ? Rubbish(64) : frame.substr(0, 6) + Rubbish(packet.payload.size()));
    default:
      if (const auto late = lastLate.lock()) *late += frame;
      else Write(frame);
  }
}

// Later messages can overtake the reply to a single slow request, but not those of a server that was slow altogether.
void Connection::SendLate(std::string frame) {
  const auto late = std::make_shared<std::string>(std::move(frame));
  if (shared.faults.Of(server, "") == SimulatedFault::Slow) lastLate = late;
  shared.network.After(slowSeconds, [late, self = weak_from_this()] {
    if (const auto client = self.lock(); client && client->stream) client->Write(*late);
  });
}
void Connection::Write(const std::string& bytes) {
  const double delay = shared.options.delay;
  if (delay == 0) return Deliver(bytes);
  shared.network.After(delay, [bytes, self = weak_from_this()] {
    if (const auto client = self.lock(); client && client->stream) client->Deliver(bytes);
  });
}
void Connection::Deliver(const std::string& bytes) {
  if (!IsNetworkDown()) return stream->Send(bytes);
  unsent += bytes;
  WaitForNetwork();
}

bool Connection::IsNetworkDown() const {
  return isWaitingForNetwork || shared.faults.Of(server, "") == SimulatedFault::Dead;
}
void Connection::WaitForNetwork() {
  constexpr double interval = .1;
  if (std::exchange(isWaitingForNetwork, true)) return;
  shared.network.After(interval, [self = weak_from_this()] {
    const auto client = self.lock();
    if (!client) return;
    client->isWaitingForNetwork = false;
    if (client->IsNetworkDown()) return client->WaitForNetwork();
    const std::string out = std::exchange(client->unsent, {}), in = std::exchange(client->unread, {});
    if (client->stream) client->stream->Send(out);
    if (client->stream) client->read(in);
  });
}

void Connection::ComplainAboutLayout(const Packet& packet) {
  Complain(Describe(packet) + ": " + std::to_string(packet.payload.size()) + " bytes don't match these fields");
}

void FrameServer::Add(const std::vector<Handler>& all) {
  for (const Handler& one : all)
    if (!handlers.emplace(one.message, one).second) throw std::logic_error(NameOf(one.message) + " has two handlers");
}

uint16_t FrameServer::Listen(const std::string& address, uint16_t port) {
  return shared.network.Listen(address, port, [this](Stream& stream) { Accept(stream); });
}

void FrameServer::Accept(Stream& stream) {
  if (shared.faults.Of(name, "") == SimulatedFault::Refuse) return stream.Abort();

  std::shared_ptr<Connection> client = newClient();
  client->stream = &stream;
  client->read = [this, &to = *client, frames = TcpFrames()](std::string_view bytes) mutable {
    frames.Feed({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
    while (auto packet = frames.Next(to.MaxRequestSize())) Handle(to, *packet);
    if (!frames.Broken()) return;
    to.Complain("sent data that isn't a message");
    if (to.stream) to.stream->Abort();
  };
  stream.onReceived = [client](std::string_view bytes) {
    if (!client->IsNetworkDown()) return client->read(bytes);
    client->unread += bytes;
    client->WaitForNetwork();
  };
  stream.onClosed = [client] {
    client->stream = nullptr;
    client->Leave();
  };
  client->OnConnected();
}

void FrameServer::Handle(Connection& client, const Packet& packet) {
  shared.journal.Log(client.Name() + " > " + Describe(packet));
  if (std::isdigit(static_cast<unsigned char>(NameOf(packet.id)[0])))
    return client.Complain("sent the unknown message " + NameOf(packet.id));
  if (!client.Accepts(packet.id)) return client.Complain(NameOf(packet.id) + " came too early");
  const auto handler = handlers.find(packet.id);
  if (handler == handlers.end()) return;  // some messages need no handling
  if (client.stream) client.stream->isKnown = true;
  client.request = ShortName(NameOf(packet.id));
  try {
    handler->second.call(client, packet);
  } catch (const std::exception& error) {  // ends only this request
    client.Complain(NameOf(packet.id) + " fails: " + error.what());
  }
  client.request.clear();
}

}  // namespace servers
