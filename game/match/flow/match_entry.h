#pragma once
#include "game/common/network/lost_connection.h"

struct Ingame;

// Brings the player into the match: the game server allows it, the match server lets the player in, and the game server
// starts the match. Also reconnects when the match server has fallen silent.
class MatchEntry {
 public:
  explicit MatchEntry(Ingame& match) : match(match) {}

  void SendRequest();  // asks the game server, while characters are being created
  void CharactersCreated();
  void Allowed();               // by the game server
  void Entered(uint16_t user);  // reply of the match server
  void Start();
  void WaitForNextRound();  // the player has joined late

  void MessageReceived() { silence = 0; }  // from the match server
  void Watch(float seconds);               // each physics step

  bool HasBegun() const { return hasBegun; }
  bool TakesPart() const { return enteredAt > 0 && hasBegun; }  // both servers know that the player has entered

  double enteredAt = 0;  // time of the last entry, 0 = none; messages that arrive just after it may be older

 private:
  void EnterMatchServer() const;
  Routine Enter(double wait);
  Routine StartTraining();
  void GiveUp(ConnectionLoss why);

  Ingame& match;
  RoutineHandle entering;
  bool isRequested = false, areCharactersCreated = false;
  bool isSilenceShown = false;                       // the player has been told that the connection is silent
  bool hasBegun = false;                             // the match, for this player
  float silence = 0, sinceRequest = 0, waiting = 0;  // seconds
  float pause = 0;                                   // seconds since the last round ended; 0 during a round
  double watchedAt = 0;                              // a gap means that the device was suspended and has lost messages
};
