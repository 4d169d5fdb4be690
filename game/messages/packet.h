#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "game/messages/packet_reader.h"
#include "game/messages/packet_writer.h"

// One message as it travels, without the frame around it.
struct Packet {
  uint16_t id = 0xFFFF;
  std::vector<uint8_t> payload;
};

template <class Message>
Packet Pack(const Message& message) {
  Packet packet{uint16_t(Message::id), {}};
  PacketWriter(packet.payload).Write(message);
  return packet;
}

// What a message needs from outside to know its layout is set before.
template <class Message>
void Unpack(std::span<const uint8_t> payload, Message& message) {
  PacketReader(payload).Read(message);
}

template <class Message>
Message Unpack(std::span<const uint8_t> payload) {
  Message message;
  Unpack(payload, message);
  return message;
}
