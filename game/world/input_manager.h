#pragma once
#include "game/data/singleton.h"
#include "game/world/words.h"

// What the player's own body may not do at the moment.
struct InputBlock {
  static inline bool All = false, Fire = false, Reload = false, Change = false;
};

// The keys of a match, whether a finger or a keyboard presses them.
struct InputManager : MonoSingleTon<InputManager> {
  static bool GetKey(KeyEvent) { return false; }      // held
  static bool GetKeyDown(KeyEvent) { return false; }  // went down in this frame
  static bool GetKeyUp(KeyEvent) { return false; }
  static void Press(KeyEvent, bool /*down*/) {}  // by a button of the screen
  static void ClearTouchEvent() {}               // no finger turns the view or pulls the stick any more
};

// A button of the screen that is a key of the match.
struct ButtonInput : Component {
  KeyEvent Key = KeyEvent::None;
};
