#pragma once
#include "engine/core/type.h"

namespace engine {

// Keys by their position on the keyboard, whatever its layout. Back is Escape, and a phone's back key.
ENUM(Key, uint8_t, None, Back, A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z, Digit0,
     Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, F1, F2, F3, F4, F5, F6, F7, F8, F9, F10,
     F11, F12, Up, Down, Left, Right, Home, End, PageUp, PageDown, Space, Enter, Tab, Backspace, Delete, Shift, Control,
     Alt, MouseLeft, MouseRight, MouseMiddle, Count)

// While the player types a text, only Back and the mouse buttons count.
struct Keys {
  static bool Pressed(Key key);   // went down in this frame
  static bool Held(Key key);      // is down
  static bool Released(Key key);  // went up in this frame
};

}  // namespace engine
