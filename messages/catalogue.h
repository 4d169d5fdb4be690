#pragma once
#include "messages/packet.h"

// The messages that this program packs or unpacks, by their numbers, for whoever doesn't know the type: logs and tests
// with random input. The match server's have numbers of their own.
enum class Server { Lobby, Match };

// The fields as far as the message is known, else name and size.
std::string Describe(const Packet& packet, Server server = Server::Lobby);

// Reads any bytes as that message and writes what was read; nothing for an unknown one.
std::vector<uint8_t> Rewrite(const Packet& packet, Server server = Server::Lobby);

std::vector<uint16_t> KnownMessages(Server server = Server::Lobby);
