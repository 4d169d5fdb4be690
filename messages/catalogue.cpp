#include "messages/catalogue.h"

#include <fmt/format.h>

#include <map>

namespace {
using Catalogue = std::map<uint16_t, MessageType>;

Catalogue& Of(Server server) {
  static Catalogue lobby, match;
  return server == Server::Match ? match : lobby;
}

const MessageType* Find(const Packet& packet, Server server) {
  const Catalogue& all = Of(server);
  const auto found = all.find(packet.id);
  return found == all.end() ? nullptr : &found->second;
}
}  // namespace

bool RegisterMessage(MessageId message, MessageType type) { return Of(Server::Lobby).emplace(message, type).second; }
bool RegisterMessage(IngameProtocol message, MessageType type) {
  return Of(Server::Match).emplace(uint16_t(message), type).second;
}

std::string Describe(const Packet& packet, Server server) {
  if (const MessageType* type = Find(packet, server)) return type->describe(packet.payload);
  const std::string name = server == Server::Match ? NameOf(IngameProtocol(packet.id)) : NameOf(packet.id);
  return fmt::format("{} ({} bytes)", name, packet.payload.size());
}

std::vector<uint8_t> Rewrite(const Packet& packet, Server server) {
  const MessageType* type = Find(packet, server);
  return type ? type->rewrite(packet.payload) : std::vector<uint8_t>{};
}

std::vector<uint16_t> KnownMessages(Server server) {
  std::vector<uint16_t> ids;
  for (auto& [id, type] : Of(server)) ids.push_back(id);
  return ids;
}
