#include "game/messages/catalogue.h"

#include <fmt/format.h>

#include <map>

std::vector<MessageType> LoginMessages();
std::vector<MessageType> AccountMessages();
std::vector<MessageType> ChannelMessages();
std::vector<MessageType> LobbyMessages();
std::vector<MessageType> RoomMessages();
std::vector<MessageType> MatchStartMessages();
std::vector<MessageType> MatchRoundMessages();
std::vector<MessageType> MatchMessages();

namespace {
using Catalogue = std::map<uint16_t, MessageType>;
using Subject = std::vector<MessageType> (*)();

Catalogue Of(std::initializer_list<Subject> subjects) {
  Catalogue all;
  for (Subject subject : subjects)
    for (const MessageType& type : subject()) all.emplace(type.id, type);
  return all;
}

const Catalogue& All(Server server) {
  static const Catalogue lobby = Of({LoginMessages, AccountMessages, ChannelMessages, LobbyMessages, RoomMessages,
                                     MatchStartMessages, MatchRoundMessages});
  static const Catalogue match = Of({MatchMessages});
  return server == Server::Match ? match : lobby;
}

const MessageType* Find(uint16_t id, Server server) {
  const Catalogue& all = All(server);
  auto found = all.find(id);
  return found == all.end() ? nullptr : &found->second;
}
}  // namespace

std::string Describe(const Packet& packet, Server server) {
  if (const MessageType* type = Find(packet.id, server)) return type->describe(packet.payload);
  const std::string name = server == Server::Match ? NameOf(IngameProtocol(packet.id)) : NameOf(packet.id);
  return fmt::format("{} ({} bytes)", name, packet.payload.size());
}

std::vector<uint8_t> Rewrite(const Packet& packet, Server server) {
  const MessageType* type = Find(packet.id, server);
  return type ? type->rewrite(packet.payload) : std::vector<uint8_t>{};
}

std::vector<uint16_t> DeclaredMessages(Server server) {
  std::vector<uint16_t> ids;
  for (auto& [id, type] : All(server)) ids.push_back(id);
  return ids;
}
