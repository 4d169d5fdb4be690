#pragma once
#include "control.h"
#include "engine/input/keys.h"

namespace engine {

// A line that the player types. Enter tells `submit`, Tab goes to the next line beside it; each change tells `change`,
// which may write another text.
struct InputField : Control {
  ReadOnly<InputField, std::string> text;
  bool secret = false;
  int limit = 0;  // in UTF-16 units; 0: none
  Asset<Font> font;
  int fontSize = 32;
  Colour textColour;
  Maybe<Object> hint;  // shown while there is no text
  Maybe<Object> mark;  // shown while it has the focus
  Action change, submit, focused, left;

  void SetText(std::string_view to);  // tells whoever listens when it is another one
  void SetQuietly(std::string_view to);
  void Focus(bool on);
  bool IsFocused() const;
  std::string Shown() const;         // a secret shows one dot for each character
  static Ref<InputField> Focused();  // the one that takes what is typed

  void Created() override;
  void Frame() override;
  void Disabled() override;
  void Draw(Painter& painter, const Box& box) override;
  Action* EventNamed(std::string_view name) override;
  bool Answers(Act act) const override { return Control::Answers(act) || act == Act::Drag; }
  void Pointer(Act act, const Touched& touched) override;

 private:
  void Type(const std::string& typed);
  void Press(Key key, bool shift, bool control);
  void Replace(std::string_view with);  // what is chosen
  void Changed();
  void FocusBeside(int step);
  void MoveTo(size_t byte, bool choose);
  size_t Step(bool right) const;
  size_t ToShown(size_t byte) const;
  size_t FromShown(size_t byte) const;

  size_t caret = 0, anchor = 0;  // bytes; between them lies what is chosen
  float scrolled = 0;
  Box drawn;                // where it was, last time
  double caretMovedAt = 0;  // it blinks from then on
  bool caretShown = false;
  TextLayout layout;
  Painter::Letters letters;
};

}  // namespace engine
