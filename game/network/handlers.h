#pragma once
#include <map>

#include "game/engine.h"
#include "game/messages/packet.h"

// Which operation takes which message, one line each:
//
//   const Handlers table = {On<&Network_Title::SessionServer_Login_Ack>(), On<GameServer_RoomList_Ack>(), ...};
//
// The argument of the operation says the message. It is a member of the component that receives, or a function of its
// own: void GameServer_RoomList_Ack(const RoomListAck& reply), perhaps with the component before the message.
using Handlers = std::map<uint16_t, void (*)(Component& receiver, const Packet& packet)>;

// Hands over everything that has arrived by now, in its order; to be called once a frame. What nobody takes is logged by
// its name, once.
void ReciveTCPMessage(Component& receiver, const Handlers& handlers);

// A message whose layout depends on what was asked for is given here as it must be before it is read.
template <class Message>
Message Awaited() {
  return {};
}

template <class Message>
Message Read(const Packet& packet) {
  Message message = Awaited<Message>();
  Unpack(packet.payload, message);
  return message;
}
template <auto operation, class Receiver, class Message>
Handlers::value_type HandlerOf(void (Receiver::*)(const Message&)) {
  return {Message::id,
          [](Component& receiver, const Packet& packet) { (static_cast<Receiver&>(receiver).*operation)(Read<Message>(packet)); }};
}
template <auto operation, class Message>
Handlers::value_type HandlerOf(void (*)(const Message&)) {
  return {Message::id, [](Component&, const Packet& packet) { operation(Read<Message>(packet)); }};
}
template <auto operation, class Receiver, class Message>
Handlers::value_type HandlerOf(void (*)(Receiver&, const Message&)) {
  return {Message::id,
          [](Component& receiver, const Packet& packet) { operation(static_cast<Receiver&>(receiver), Read<Message>(packet)); }};
}
template <auto operation>
Handlers::value_type On() {
  return HandlerOf<operation>(operation);
}
