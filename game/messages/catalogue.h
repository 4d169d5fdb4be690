#pragma once
#include <span>

#include "game/messages/log.h"
#include "game/messages/packet.h"

// All messages by their numbers, for whoever doesn't know the type: logs and tests with random input. The match
// server's have numbers of their own.
enum class Server { Lobby, Match };
template <class Message>
constexpr Server serverOf = std::is_same_v<decltype(Message::id), const IngameProtocol> ? Server::Match : Server::Lobby;

// The fields as far as the body is declared, else name and size.
std::string Describe(const Packet& packet, Server server = Server::Lobby);

// Reads any bytes as that message and writes what was read; nothing for a message without a declared body.
std::vector<uint8_t> Rewrite(const Packet& packet, Server server = Server::Lobby);

std::vector<uint16_t> DeclaredMessages(Server server = Server::Lobby);

// --- for the lists of the subjects

struct MessageType {
  uint16_t id;
  std::string (*describe)(std::span<const uint8_t> payload);
  std::vector<uint8_t> (*rewrite)(std::span<const uint8_t> payload);
};

template <class... Messages>
std::vector<MessageType> TypesOf() {
  return {{uint16_t(Messages::id), [](std::span<const uint8_t> payload) { return Describe(Unpack<Messages>(payload)); },
           [](std::span<const uint8_t> payload) { return Pack(Unpack<Messages>(payload)).payload; }}...};
}
