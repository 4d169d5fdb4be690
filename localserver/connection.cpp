#include "localserver/connection.h"

#include <cctype>

#include "game/messages/catalogue.h"

namespace localserver {

namespace {
std::string_view Text(const std::vector<uint8_t>& bytes) {
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}
}  // namespace

void Connection::SendPacket(const Packet& packet) {
  if (!stream) return Hear(packet);
  Fault fault = world.faults.Of(server, request);
  world.journal.Note(Name() + " < " + Describe(packet) + (fault == Fault::None ? "" : " (at fault)"));

  std::string frame(Text(ToTcpFrame(packet)));
  if (fault == Fault::Dead || waits) {
    unsent += frame;
    return Wait();
  }
  switch (fault) {
    case Fault::Silent:
      return;
    case Fault::Slow:
      return world.network.After(slowSeconds, [frame, self = weak_from_this()] {
        if (auto client = self.lock(); client && client->stream) client->stream->Send(frame);
      });
    case Fault::Cut:
      stream->Send(frame.substr(0, frame.size() / 2));
      return stream->Close();
    case Fault::Rubbish:
      return stream->Send(packet.payload.empty() ? Rubbish(64) : frame.substr(0, 6) + Rubbish(packet.payload.size()));
    default:
      stream->Send(frame);
  }
}

void Connection::Wait() {
  constexpr double often = .1;
  if (std::exchange(waits, true)) return;
  world.network.After(often, [self = weak_from_this()] {
    const auto client = self.lock();
    if (!client) return;
    client->waits = false;
    if (client->world.faults.Of(client->server, "") == Fault::Dead) return client->Wait();
    const std::string out = std::exchange(client->unsent, {}), in = std::exchange(client->unheard, {});
    if (client->stream) client->stream->Send(out);
    if (client->stream) client->take(in);
  });
}

void Connection::ComplainOfLayout(const Packet& packet) {
  Complain(Describe(packet) + ": " + std::to_string(packet.payload.size()) + " bytes don't fit these fields");
}

void FrameServer::Add(const std::vector<Handler>& all) {
  for (const Handler& one : all)
    if (!handlers.emplace(one.message, one).second) throw std::logic_error(NameOf(one.message) + " has two handlers");
}

uint16_t FrameServer::Listen(const std::string& address, uint16_t port) {
  return world.network.Listen(address, port, [this](Stream& stream) { Accept(stream); });
}

void FrameServer::Accept(Stream& stream) {
  if (world.faults.Of(name, "") == Fault::Refuse) return stream.Abort();

  std::shared_ptr<Connection> client = newClient();
  client->stream = &stream;
  client->take = [this, &to = *client, frames = TcpFrames()](std::string_view bytes) mutable {
    frames.Feed({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
    while (auto packet = frames.Next()) Handle(to, *packet);
    if (!frames.Broken()) return;
    to.Complain("sent something that is no message");
    if (to.stream) to.stream->Abort();
  };
  stream.onReceived = [this, client](std::string_view bytes) {
    if (!client->waits && world.faults.Of(name, "") != Fault::Dead) return client->take(bytes);
    client->unheard += bytes;
    client->Wait();
  };
  stream.onClosed = [client] {
    client->stream = nullptr;
    client->Leave();
  };
  client->Greet();
}

void FrameServer::Handle(Connection& client, const Packet& packet) {
  world.journal.Note(client.Name() + " > " + Describe(packet));
  if (std::isdigit(static_cast<unsigned char>(NameOf(packet.id)[0])))
    return client.Complain("there is no message " + NameOf(packet.id));
  if (!client.Admits(packet.id)) return client.Complain(NameOf(packet.id) + " comes too early");
  auto handler = handlers.find(packet.id);
  if (handler == handlers.end()) return;  // some things are only told
  client.request = ShortName(NameOf(packet.id));
  try {
    handler->second.take(client, packet);
  } catch (const std::exception& error) {  // ends this request alone
    client.Complain(NameOf(packet.id) + " fails: " + error.what());
  }
  client.request.clear();
}

}  // namespace localserver
