#pragma once
#include "control.h"
#include "engine/input/keys.h"

namespace engine {

// A single-line text field. Enter fires `submit`, Tab moves the focus to the next field of the same parent. Each edit
// fires `change`, whose handler may set another text.
struct InputField : Control {
  ReadOnly<InputField, std::string> text;
  bool secret = false;
  int limit = 0;  // in UTF-16 units; 0 = no limit
  Asset<Font> font;
  int fontSize = 32;
  Colour textColour;
  OptionalRef<Object> hint;  // shown while the text is empty
  OptionalRef<Object> mark;  // shown while focused
  Action change, submit, focused, left;

  void SetText(std::string_view to);  // fires `change` if the text differs
  void SetQuietly(std::string_view to);
  void Focus(bool on);
  bool IsFocused() const;
  std::string Shown() const;         // the text as displayed: dots if `secret`
  static Ref<InputField> Focused();  // the field that gets the keyboard input, or null

  void Created() override;
  void Frame() override;
  void Disabled() override;
  void Draw(Painter& painter, const Box& box) override;
  Action* EventNamed(std::string_view name) override;
  bool Answers(Act act) const override { return Control::Answers(act) || act == Act::Drag; }
  void Pointer(Act act, const EventArguments& touched) override;

 private:
  void Type(const std::string& typed);
  void Press(Key key, bool shift, bool control);
  void Replace(std::string_view with);  // replaces the selection
  void Changed();
  void FocusNeighbour(int step);
  void MoveTo(size_t byte, bool select);
  size_t Step(bool right) const;
  size_t ToShown(size_t byte) const;
  size_t FromShown(size_t byte) const;

  size_t caret = 0, anchor = 0;  // byte offsets of the selection's ends
  float scrolled = 0;
  Box drawn;                // box of the last Draw
  double caretMovedAt = 0;  // restarts the blinking
  bool caretShown = false;
  TextLayout layout;
  Painter::GlyphSize glyphSize;
};

}  // namespace engine
