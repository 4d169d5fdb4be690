#pragma once
#include <optional>

#include "game/ground/data/singleton.h"

// Tells the player that the connection is lost. The only button leads back to the title.
struct SessionErrorChecker : MonoSingleTon<SessionErrorChecker> {
  static void InputErrorMsg(int errorCode = 0);  // 0: none is shown. Of several the last counts
  static bool IsUp();
  static void BackToTitle(bool);  // the answer to boxes from which there is no other way on

  void Frame() override;

 private:
  enum class State { Idle, Shown, Returning };
  void Show();
  State state = State::Idle;
  std::optional<int> recvErrorMsg;  // until the player has answered
};
