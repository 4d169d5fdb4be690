#pragma once
#include "engine/core/routine.h"
#include "game/ground/ui/ui_base.h"

// What a phone shows over the game by itself. Where its services are simulated, these are windows of ours; the game
// hears no back key meanwhile.
struct PhoneWindow : UIBase {
  enum Answer { None, Yes, Cancel, Fail };
  Answer answer = None;
  void OnClick_Answer(int chosen) { answer = Answer(chosen); }
  void Frame() override;  // the back key cancels

  template <class T>
  static Ref<T> Open(const char* path) {
    return dynamic_cast<T*>(Make(path).get());
  }
  static RoutineOf<Answer> Answered(Ref<PhoneWindow> window);  // and closed
  static bool IsOpen() { return bool(open); }

 private:
  static Ref<PhoneWindow> Make(const char* path);
  static inline Ref<PhoneWindow> open;
};
