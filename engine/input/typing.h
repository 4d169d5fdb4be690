#pragma once
#include <optional>
#include <string>

#include "keys.h"

namespace engine {

// What is typed into a text: letters, or a key that moves or deletes.
struct TypedEvent {
  std::string text;
  Key key = Key::None;  // pressed, or repeated while it is held
  bool shift = false, control = false;
};

struct Typing {
  static std::optional<TypedEvent> Next();  // of this frame, as they happened, each once
  static void Begin();                      // a text has the focus: a phone shows its keyboard
  static void End();
};

struct Clipboard {
  static std::string Text();
  static void SetText(const std::string& text);
};

}  // namespace engine
