#pragma once
#include <map>

#include "game/engine.h"
#include "messages/packet.h"
#include "messages/sound_numbers.h"

// What is done with a message that arrives: functions that take the typed message. Each subject lists its own at the
// end of its file, which is all it takes; those that are not for the lobby alone say so.
//
//   static void OnRoomList(const RoomListAck& reply) { ... }
//   const Handlers roomListHandlers = {On<OnRoomList>(), ...};
//   const Handlers roomMemberHandlers(Handlers::Lobby | Handlers::Match, {On<OnReady>(), ...});
//
// What is given or paid must not be lost because a match began before the answer was there. It waits for the lobby:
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
  static HandlerTable Of(Place place);  // two for one message are a fault
};

// Hands over everything that has arrived by now, in its order; to be called once a frame. What no scene takes is
// logged by its name, once.
void ReciveTCPMessage(Component& receiver, const HandlerTable& handlers);

// A message whose layout depends on what was asked for has a specialisation of its own.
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
            if (SoundNumbers::In(message)) function(message);
          }};
}
template <auto function>
Handler On() {
  return HandlerOf<function>(function);
}

// For what comes many times a second and has lists: each one is read into the memory of the one before. All its fields
// must always be sent.
template <auto function, class Message>
Handler OftenHandlerOf(void (*)(const Message&)) {
  return {uint16_t(Message::id), [](const Packet& packet) {
            static Message last;
            Message message = std::exchange(last, {});
            Unpack(packet.payload, message);
            if (SoundNumbers::In(message)) function(message);
            last = std::move(message);
          }};
}
template <auto function>
Handler OnOften() {
  return OftenHandlerOf<function>(function);
}
