#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "messages/log.h"
#include "messages/packet_reader.h"
#include "messages/packet_writer.h"

// A serialised message without its frame.
struct Packet {
  uint16_t id = 0xFFFF;
  std::vector<uint8_t> payload;
};

template <class Message>
Packet Pack(const Message& message, std::vector<uint8_t> memory = {});  // memory: a previous payload to reuse
template <class Message>
void Unpack(std::span<const uint8_t> payload, Message& message);  // set fields first that the layout depends on
template <class Message>
Message Unpack(std::span<const uint8_t> payload) {
  Message message;
  Unpack(payload, message);
  return message;
}

// Operations on a message of which only the number is known (catalogue.h). Every type that the program packs or unpacks
// anywhere is registered before main().
struct MessageType {
  std::string (*describe)(std::span<const uint8_t> payload);
  std::vector<uint8_t> (*rewrite)(std::span<const uint8_t> payload);
};
bool RegisterMessage(MessageId message, MessageType type);
bool RegisterMessage(IngameProtocol message, MessageType type);

template <class Message>
inline const bool isRegistered =  // instantiated, and thus registered, by Pack and Unpack
    RegisterMessage(Message::id,
                    {[](std::span<const uint8_t> payload) { return Describe(Unpack<Message>(payload)); },
                     [](std::span<const uint8_t> payload) { return Pack(Unpack<Message>(payload)).payload; }});

template <class Message>
Packet Pack(const Message& message, std::vector<uint8_t> memory) {
  static_cast<void>(&isRegistered<Message>);
  memory.clear();
  PacketWriter(memory).Write(message);
  return {uint16_t(Message::id), std::move(memory)};
}
template <class Message>
void Unpack(std::span<const uint8_t> payload, Message& message) {
  static_cast<void>(&isRegistered<Message>);
  PacketReader(payload).Read(message);
}
