#pragma once
#include <array>

#include "engine/input/keys.h"
#include "engine/ui/control.h"
#include "game/ground/data/match_names.h"
#include "game/ground/data/singleton.h"

// What the player's own body may not do at the moment.
struct InputBlock {
  static inline bool All = false, Fire = false, Reload = false, Change = false;
};

// What a finger does with the stick of the screen.
struct Stick {
  static inline glm::vec2 Direction{0};  // to the right and forwards: 1 long, or nothing
  static inline bool isLeft = true;      // the half of the screen on which it is pulled; the other one turns the view
};

enum class TouchUseFlag { NONE, JOYSTICK, CAMERA };

// The keys of a match, whether a finger or a keyboard presses them, and which finger moves and which one looks.
struct InputManager : MonoSingleTon<InputManager> {
  static bool GetKey(KeyEvent event);      // held
  static bool GetKeyDown(KeyEvent event);  // went down in this frame
  static bool GetKeyUp(KeyEvent event);
  // By a button of the screen; held until each that pressed it has let go.
  static void Press(KeyEvent event, bool down);
  static void Drop(KeyEvent event);  // held no longer, and nobody has let go: a shot that waits for that isn't fired

  static TouchUseFlag IsFingerUsed(int finger);
  static bool HasFinger(TouchUseFlag by);
  static void SetFingerUse(TouchUseFlag by, int finger);  // -1: none any more
  static void ClearTouchEvent();                          // no finger turns the view or pulls the stick any more

  Key KEY_EVENTS = {};  // the keyboard's, by the event's name

  void Created() override { keys = {KEY_EVENTS}; }

 private:
  static Key KeyOf(KeyEvent event);
  std::array<Key, size_t(KeyEvent::None) + 1> keys{};
};

// Makes an element of the screen a key of the match. It lets go when the finger does, or when it is hidden.
struct ButtonInput : Component, PointerTarget {
  KeyEvent Key = KeyEvent::None;

  void Disabled() override;
  bool Answers(Act act) const override { return act == Act::Down || act == Act::Up || act == Act::Drag; }
  void Pointer(Act act, const Touched& touched) override;

 private:
  void Hold(bool on);
  bool isHeld = false;
};
