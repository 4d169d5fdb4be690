// Fuzzes the parsing of frames and messages:
//
//   cmake --preset fuzz && cmake --build --preset fuzz --target fuzz_messages && build/fuzz/tests/fuzz_messages
//   -max_total_time=600
#include <cstdlib>

#include "messages/catalogue.h"
#include "messages/frames.h"

static void Check(bool good) {
  if (!good) std::abort();
}

static void Read(const Packet& packet, Server server = Server::Lobby) {
  Describe(packet, server);
  const Packet written{packet.id, Rewrite(packet, server)};
  Check(Rewrite(written, server) == written.payload);  // a second round trip changes nothing
}

// The first byte says where to split the stream, the next two select a message type, and the rest is the payload.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size);
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size < 3) return 0;
  const std::span<const uint8_t> payload(data + 3, size - 3);
  for (Server server : {Server::Lobby, Server::Match}) {
    static const std::vector<uint16_t> known[] = {KnownMessages(Server::Lobby), KnownMessages(Server::Match)};
    const std::vector<uint16_t>& ids = known[size_t(server)];
    Read({ids[(data[1] | data[2] << 8) % ids.size()], {payload.begin(), payload.end()}}, server);
  }

  if (auto packet = FromUdpFrame(payload)) Read(*packet, Server::Match);

  TcpFrames whole, cut;
  const size_t where = data[0] % (payload.size() + 1);
  whole.Feed(payload);
  cut.Feed(payload.first(where));
  std::vector<Packet> early;
  while (auto packet = cut.Next()) early.push_back(std::move(*packet));
  cut.Feed(payload.subspan(where));
  for (size_t i = 0;; ++i) {
    const auto expected = whole.Next(), packet = i < early.size() ? std::optional(early[i]) : cut.Next();
    Check(packet.has_value() == expected.has_value());
    if (!packet) break;
    Check(packet->id == expected->id && packet->payload == expected->payload);
    Read(*packet);
  }
  Check(whole.Broken() == cut.Broken());
  return 0;
}
