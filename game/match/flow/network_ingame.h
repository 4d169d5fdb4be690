#pragma once
#include "game/ground/network/handlers.h"
#include "messages/doubles.h"

// Takes what the game server and the match's server say during a match.
struct Network_Ingame : Component {
  static void TrainAlone(bool alone);  // without a match server: what is sent to it comes back at once
  static void ReceiveInGameServer(const Packet& packet);
  static void DisconnectDedicate();  // tells the match server that the player leaves

  void Frame() override;        // the game server
  void PhysicsStep() override;  // the match server

 private:
  Doubles doubles;
};
