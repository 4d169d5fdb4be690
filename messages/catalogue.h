#pragma once
#include "messages/packet.h"

// All message types that this program packs or unpacks, by number, for code that doesn't know the type: logs and tests
// with random input. The match server has its own message numbers.
enum class Server { Lobby, Match };

// The fields of a known message, otherwise its name and size.
std::string Describe(const Packet& packet, Server server = Server::Lobby);

// Parses any bytes as that message and serialises the result. Empty for an unknown message.
std::vector<uint8_t> Rewrite(const Packet& packet, Server server = Server::Lobby);

std::vector<uint16_t> KnownMessages(Server server = Server::Lobby);
