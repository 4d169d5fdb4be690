#pragma once
#include "engine/core/routine.h"
#include "game/common/ui/ui_base.h"

// A dialog that a phone itself shows on top of the game. Where the phone's services are simulated, it is a window of
// ours. While it is open, the game doesn't receive the back key.
struct PhoneWindow : UIBase {
  enum Answer { None, Yes, Cancel, Fail };
  Answer answer = None;
  void OnClick_Answer(int chosen) { answer = Answer(chosen); }
  void Frame() override;  // the back key cancels

  template <class T>
  static Ref<T> Open(const char* path) {
    return dynamic_cast<T*>(Make(path).get());
  }
  static RoutineOf<Answer> Answered(Ref<PhoneWindow> window);  // waits for the answer and closes the window
  static bool IsOpen() { return bool(open); }

 private:
  static Ref<PhoneWindow> Make(const char* path);
  static inline Ref<PhoneWindow> open;
};
