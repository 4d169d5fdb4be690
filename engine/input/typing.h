#pragma once
#include <optional>
#include <string>

#include "keys.h"

namespace engine {

// Text input: characters, or a key that moves the caret or deletes.
struct TypedEvent {
  std::string text;
  Key key = Key::None;  // pressed, or repeated while held
  bool shift = false, control = false;
};

struct Typing {
  static std::optional<TypedEvent> Next();  // removes and returns the next event of this frame
  static void Begin();                      // call when a text gets the focus; phones show their keyboard
  static void End();
};

struct Clipboard {
  static std::string Text();
  static void SetText(const std::string& text);
};

}  // namespace engine
