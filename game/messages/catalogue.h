#pragma once
#include <span>

#include "game/messages/log.h"
#include "game/messages/packet.h"

// All messages by their numbers, for whoever doesn't know the type: logs and tests with random input.

// The fields as far as the body is declared, else name and size.
std::string Describe(const Packet& packet);

// Reads any bytes as that message and writes what was read; nothing for a message without a declared body.
std::vector<uint8_t> Rewrite(const Packet& packet);

std::vector<uint16_t> DeclaredMessages();

// What the lobby will handle one day, without a body so far: until then it is logged by name.
const std::vector<uint16_t>& MessagesToCome();

// --- for the lists of the subjects

struct MessageType {
  uint16_t id;
  std::string (*describe)(std::span<const uint8_t> payload);
  std::vector<uint8_t> (*rewrite)(std::span<const uint8_t> payload);
};

template <class... Messages>
std::vector<MessageType> TypesOf() {
  return {{Messages::id, [](std::span<const uint8_t> payload) { return Describe(Unpack<Messages>(payload)); },
           [](std::span<const uint8_t> payload) { return Pack(Unpack<Messages>(payload)).payload; }}...};
}
