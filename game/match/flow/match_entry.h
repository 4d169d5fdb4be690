#pragma once
#include "game/engine.h"

struct Ingame;

// The way into the fight: the game server allows it, the match server lets the player in, and the game server starts.
// And the way back in when the match server has fallen silent.
class MatchEntry {
 public:
  explicit MatchEntry(Ingame& match) : match(match) {}

  void Ask();                   // the game server, while bodies are made
  void Made();                  // they are all there
  void Allowed();               // by the game server
  void Entered(uint16_t user);  // the match server's answer
  void Start();
  void WaitForNextRound();  // the player has come late

  void Heard();               // something of the match server
  void Watch(float seconds);  // each physics step

  double enteredAt = 0;  // the last time: what is told just then may be older

 private:
  void EnterMatchServer() const;
  Routine Enter(double wait);
  Routine StartTraining();

  Ingame& match;
  Running entering;
  bool asked = false, answered = false, isMade = false;
  bool isConnectedDedicate = false;  // was once let in
  bool isSilenceTold = false;        // the player knows that nothing is heard
  float silence = 0, sinceAsked = 0;
};
