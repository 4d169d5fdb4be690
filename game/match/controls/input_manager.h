#pragma once
#include <array>

#include "engine/input/keys.h"
#include "engine/ui/control.h"
#include "game/common/data/match_names.h"
#include "game/common/data/singleton.h"

// Input that is currently blocked for the player's own character.
struct InputBlock {
  static inline bool All = false, Fire = false, Reload = false, Change = false;
};

// The on-screen joystick.
struct Stick {
  static inline glm::vec2 Direction{0};  // right and forward; unit length or zero
  static inline bool isLeft = true;      // the half of the screen where the joystick is; the other half turns the view
};

enum class TouchUseFlag { NONE, JOYSTICK, CAMERA };

// The match's keys, on a keyboard or as touch buttons, and which finger moves the character or turns the view.
struct InputManager : MonoSingleTon<InputManager> {
  static bool GetKey(KeyEvent event);      // held
  static bool GetKeyDown(KeyEvent event);  // went down in this frame
  static bool GetKeyUp(KeyEvent event);
  // Called by touch buttons. The key stays held until every button that pressed it is released.
  static void Press(KeyEvent event, bool down);
  static void Drop(KeyEvent event);  // releases the key without a key-up event, so that no shot is fired on release

  static TouchUseFlag IsFingerUsed(int finger);
  static void SetFingerUse(TouchUseFlag use, int finger);  // -1 = none

  Key KEY_EVENTS = {};  // keyboard keys, by event name

  void Created() override { keys = {KEY_EVENTS}; }

 private:
  static Key KeyOf(KeyEvent event);
  std::array<Key, size_t(KeyEvent::None) + 1> keys{};
};

// Turns a UI element into a key of the match. Releases it when the finger lifts or the element is hidden.
struct ButtonInput : Component, PointerTarget {
  KeyEvent Key = KeyEvent::None;

  void Disabled() override;
  bool Answers(Act act) const override { return act == Act::Down || act == Act::Up || act == Act::Drag; }
  void Pointer(Act act, const EventArguments& touched) override;

 private:
  void Hold(bool on);
  bool isHeld = false;
};
