#pragma once
#include "game/common/network/handlers.h"
#include "messages/duplicate_filter.h"

// Receives the messages of the game server and the match server during a match.
struct Network_Ingame : Component {
  static void SetLoopback(bool alone);  // true = no match server; messages to it come back at once
  static void ReceiveInGameServer(const Packet& packet);
  static void DisconnectDedicate();  // tells the match server that the player leaves

  void Frame() override;        // messages of the game server
  void PhysicsStep() override;  // messages of the match server

 private:
  DuplicateFilter duplicates;
};
