#pragma once
#include <optional>

#include "game/ground/data/singleton.h"

// Every way in which the line to a server ends though the player wants to go on. Those up to 9 he reads as a number,
// too; the log names them all.
ENUM(Lost, int,
     NoServer = 2,  // nobody answers where the line should lead, for 10 s at most
     NobodyHears,   // the server had hung up when something was to be sent
     NotSent,       // what was to be sent has waited for 10 s
     Broken = 10,   // the network has ended it
     HungUp,        // the server has, and it names no other one: noticed by who waits for it, or after 5 s in the lobby
     Silent,        // two questions in a row got no answer within their time (`ask.h`)
     Asleep,        // it has ended while the game lay in the background
     MatchIsSilent)  // the match server, for 90 s; after 6 s the player reads that he is being connected again

// What happens then, wherever the player is: he reads that the connection is lost, and the only button leads to the
// title, which connects anew.
struct SessionErrorChecker : MonoSingleTon<SessionErrorChecker> {
  static void InputErrorMsg(Lost why);  // of several the last counts
  static bool IsUp();
  static void BackToTitle(bool);  // the answer to boxes from which there is no other way on

  void Frame() override;

 private:
  enum class State { Idle, Shown, Returning };
  void Show();
  State state = State::Idle;
  std::optional<Lost> recvErrorMsg;  // until the player has answered
};
