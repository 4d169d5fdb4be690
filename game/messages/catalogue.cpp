#include "game/messages/catalogue.h"

#include <fmt/format.h>

#include <map>

std::vector<MessageType> LoginMessages();
std::vector<MessageType> AccountMessages();
std::vector<MessageType> ChannelMessages();
std::vector<MessageType> LobbyMessages();
std::vector<MessageType> RoomMessages();
std::vector<MessageType> MatchStartMessages();

namespace {
using Catalogue = std::map<uint16_t, MessageType>;

const Catalogue& All() {
  static const Catalogue all = [] {
    Catalogue found;
    for (auto subject : {LoginMessages, AccountMessages, ChannelMessages, LobbyMessages, RoomMessages, MatchStartMessages})
      for (const MessageType& type : subject()) found.emplace(type.id, type);
    return found;
  }();
  return all;
}

const MessageType* Find(uint16_t id) {
  auto found = All().find(id);
  return found == All().end() ? nullptr : &found->second;
}
}  // namespace

std::string Describe(const Packet& packet) {
  if (const MessageType* type = Find(packet.id)) return type->describe(packet.payload);
  return fmt::format("{} ({} bytes)", NameOf(packet.id), packet.payload.size());
}

std::vector<uint8_t> Rewrite(const Packet& packet) {
  const MessageType* type = Find(packet.id);
  return type ? type->rewrite(packet.payload) : std::vector<uint8_t>{};
}

std::vector<uint16_t> DeclaredMessages() {
  std::vector<uint16_t> ids;
  for (auto& [id, type] : All()) ids.push_back(id);
  return ids;
}
