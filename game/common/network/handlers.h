#pragma once
#include <map>

#include "game/engine.h"
#include "messages/packet.h"
#include "messages/valid_numbers.h"

// Handlers of received messages: functions that take the typed message. Each feature lists its own at the end of its
// file, which is all that is needed to register them. Without a place, they are for the lobby only.
//
//   static void OnRoomList(const RoomListAck& reply) { ... }
//   const Handlers roomListHandlers = {On<OnRoomList>(), ...};
//   const Handlers roomMemberHandlers(Handlers::Lobby | Handlers::Match, {On<OnReady>(), ...});
//
// Purchases and rewards must not be lost if a match begins before the reply arrives. These wait for the lobby:
//
//   const Handlers shopHandlers(Handlers::Lobby | Handlers::AfterMatch, {On<OnBuyArms>(), ...});
struct Handler {
  uint16_t message;
  void (*take)(const Packet& packet);
};
using HandlerTable = std::map<uint16_t, void (*)(const Packet&)>;
struct Handlers {
  enum Place { Title = 1, Lobby = 2, Match = 4, MatchServer = 8, AfterMatch = 16 };
  Handlers(std::initializer_list<Handler> list) : Handlers(Lobby, list) {}
  Handlers(int places, std::initializer_list<Handler> list);
  static HandlerTable Of(Place place);  // throws if a message has two handlers
};

// Passes all received messages to their handlers, in order; call this once a frame. Messages without a handler in any
// scene are logged once.
void ReciveTCPMessage(Component& receiver, const HandlerTable& handlers);

// Specialised for messages whose layout depends on the request.
template <class Message>
Message Read(const Packet& packet) {
  Message message;
  Unpack(packet.payload, message);
  return message;
}
template <auto function, class Message>
Handler HandlerOf(void (*)(const Message&)) {
  return {uint16_t(Message::id), [](const Packet& packet) {
            const Message message = Read<Message>(packet);
            if (ValidNumbers::In(message)) function(message);
          }};
}
template <auto function>
Handler On() {
  return HandlerOf<function>(function);
}

// For frequent messages that contain lists: each is read into the memory of the previous one. All its fields must
// always be sent.
template <auto function, class Message>
Handler FrequentHandlerOf(void (*)(const Message&)) {
  return {uint16_t(Message::id), [](const Packet& packet) {
            static Message buffer;
            Message message = std::exchange(buffer, {});
            Unpack(packet.payload, message);
            if (ValidNumbers::In(message)) function(message);
            buffer = std::move(message);
          }};
}
template <auto function>
Handler OnFrequent() {
  return FrequentHandlerOf<function>(function);
}
