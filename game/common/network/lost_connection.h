#pragma once
#include <optional>

#include "game/common/data/singleton.h"

// Why the connection to a server was lost. The player sees the values below 10 as an error code; the log has all names.
ENUM(
    ConnectionLoss, int,
    MatchTimeout = 1,     // the match server was silent for 90 s; after 6 s the player is told that it is reconnecting
    ConnectFailed,        // connecting failed or took more than 10 s
    ClosedBeforeSending,  // the server had already closed it when something was sent
    SendFailed,           // sending failed or took more than 10 s
    NetworkError = 10,    // network error
    ClosedByServer,  // the server closed it and named no other; noticed by a waiting request, or in the lobby after 5 s
    NoReply,         // two requests in a row timed out (see `ask.h`), or a match didn't begin for 90 s
    ClosedInBackground)  // closed while the game was in the background

// Reports a lost connection, in any scene. The only button of the message leads to the title, which reconnects.
struct SessionErrorChecker : MonoSingleTon<SessionErrorChecker> {
  static void InputErrorMsg(ConnectionLoss why);  // the last reason counts
  static bool IsReported();                       // until the title has opened
  static void BackToTitle(bool);                  // callback of message boxes whose only way out is the title
  static void Stop();                             // ends all reports, because the game is quitting

  void Frame() override;

 private:
  enum class State { Idle, Shown, Returning, Stopped };
  void Show();
  State state = State::Idle;
  std::optional<ConnectionLoss> recvErrorMsg;  // until the player has closed the message
};
