#include "input_field.h"

#include <algorithm>
#include <cmath>

#include "canvas.h"
#include "engine/core/text.h"
#include "engine/core/time.h"
#include "engine/input/typing.h"

namespace engine {
COMPONENT(InputField, Control, text, secret, limit, font, fontSize, textColour, hint, mark)

namespace {
Ref<InputField> current;
constexpr std::string_view dot = "•";
constexpr float margin = 20;  // left and right of the text
constexpr glm::vec4 selectionColour(.24f, .4f, .64f, .8f);
bool IsBlinkOn(double since) { return std::fmod(Time::realNow - since, 1.) < .5; }
size_t Characters(std::string_view s) {
  size_t n = 0;
  for (; !s.empty(); ++n) NextCharacter(s);
  return n;
}
size_t ByteOf(std::string_view s, size_t character) {
  std::string_view rest = s;
  while (character-- && !rest.empty()) NextCharacter(rest);
  return s.size() - rest.size();
}
}  // namespace

Ref<InputField> InputField::Focused() { return current; }
bool InputField::IsFocused() const { return current.get() == this; }

void InputField::Created() {
  Show(hint, text.empty());
  Show(mark, false);
}
void InputField::Disabled() {
  Control::Disabled();
  Focus(false);
}

void InputField::SetQuietly(std::string_view to) {
  if (text == to) return;
  text = to;
  caret = anchor = text.size();
  Changed();
}
void InputField::SetText(std::string_view to) {
  if (text == to) return;
  SetQuietly(to);
  Invoke(change, {.text = text, .element = &object()});
}
void InputField::Changed() {
  Show(hint, text.empty());
  caretMovedAt = Time::realNow;
  object().Changed();
}

void InputField::Focus(bool on) {
  if (on == IsFocused() || (on && !IsLive())) return;
  if (on && current) current->Focus(false);
  current = on ? this : nullptr;
  on ? Typing::Begin() : Typing::End();
  caret = text.size();
  anchor = on ? 0 : caret;  // selects everything, so that typing replaces it
  Show(mark, on);
  Changed();
  Invoke(on ? focused : left, {.text = text, .element = &object()});
}

// ---- typing

void InputField::Frame() {
  if (!IsFocused()) return;
  if (IsBlinkOn(caretMovedAt) != caretShown) object().Changed();
  while (IsFocused()) {  // a callback may remove the focus
    const auto e = Typing::Next();
    if (!e) return;
    if (!e->text.empty()) Type(e->text);
    else Press(e->key, e->shift, e->control);
  }
}
void InputField::Type(const std::string& typed) {
  std::string clean;
  for (std::string_view rest = typed; !rest.empty();)
    if (const char32_t c = NextCharacter(rest); c >= 32 && c != 127) AppendCharacter(clean, c);
  if (!clean.empty()) Replace(clean);  // otherwise, pasting an empty clipboard would delete the selected text
}
void InputField::Replace(std::string_view with) {
  const size_t from = std::min(caret, anchor), to = std::max(caret, anchor);
  std::string all = text.substr(0, from), rest = text.substr(to);
  if (limit > 0) {
    const size_t used = Utf16Length(all) + Utf16Length(rest);
    with = Utf16Prefix(with, size_t(limit) > used ? size_t(limit) - used : 0);
  }
  all += with;
  const size_t now = all.size();
  all += rest;
  if (all == text) return;
  text = std::move(all);
  caret = anchor = now;
  Changed();
  Invoke(change, {.text = text, .element = &object()});
}
size_t InputField::Step(bool right) const {
  if (right) return caret + ByteOf(std::string_view(text).substr(caret), 1);
  size_t at = caret;
  while (at > 0 && (text[--at] & 0xC0) == 0x80) {}
  return at;
}
void InputField::FocusNeighbour(int step) {
  std::vector<InputField*> all;
  object().Parent()->Each<InputField>([&](InputField& f) { all.push_back(&f); }, false);
  const size_t at = size_t(std::find(all.begin(), all.end(), this) - all.begin());
  all[(at + all.size() + size_t(step)) % all.size()]->Focus(true);
}
void InputField::MoveTo(size_t byte, bool select) {
  caret = byte;
  if (!select) anchor = caret;
  caretMovedAt = Time::realNow;
  object().Changed();
}
void InputField::Press(Key key, bool shift, bool control) {
  const bool hasSelection = caret != anchor;
  switch (key) {
    case Key::Left:
      return MoveTo(hasSelection && !shift ? std::min(caret, anchor) : Step(false), shift);
    case Key::Right:
      return MoveTo(hasSelection && !shift ? std::max(caret, anchor) : Step(true), shift);
    case Key::Home:
      return MoveTo(0, shift);
    case Key::End:
      return MoveTo(text.size(), shift);
    case Key::Backspace:
    case Key::Delete:
      if (!hasSelection) caret = Step(key == Key::Delete);
      return Replace("");
    case Key::Enter: {
      const EventArguments touched{.text = text, .element = &object()};
      Focus(false);
      return Invoke(submit, touched);
    }
    case Key::Tab:
      return FocusNeighbour(shift ? -1 : 1);
    case Key::A:
      if (control) {
        anchor = 0;
        MoveTo(text.size(), true);
      }
      return;
    case Key::C:
    case Key::X:
      if (!control || !hasSelection || secret) return;
      Clipboard::SetText(text.substr(std::min(caret, anchor), std::max(caret, anchor) - std::min(caret, anchor)));
      if (key == Key::X) Replace("");
      return;
    case Key::V:
      if (control) Type(Clipboard::Text());
      return;
    default:
      return;
  }
}

// ---- looks

std::string InputField::Shown() const {
  if (!secret) return text;
  std::string dots;
  for (size_t i = Characters(text); i--;) dots += dot;
  return dots;
}
size_t InputField::ToShown(size_t byte) const {
  return secret ? Characters(std::string_view(text).substr(0, byte)) * dot.size() : byte;
}
size_t InputField::FromShown(size_t byte) const { return secret ? ByteOf(text, byte / dot.size()) : byte; }

void InputField::Draw(Painter& painter, const Box& whole) {
  drawn = whole;
  const Box box = {whole.left + margin, whole.bottom, whole.right - margin, whole.top};
  const float size = float(fontSize);
  layout.Set(Shown(), font ? *font : *Font::Plain());
  layout.Fit({0, 0}, size, false, false);
  const float width = layout.Size(size).x;
  const float caretX = layout.XOf(ToShown(caret)) * size, anchorX = layout.XOf(ToShown(anchor)) * size;

  // Scrolls just far enough that the caret is visible.
  constexpr float caretWidth = 4;  // left of its letter, not on it
  if (IsFocused()) scrolled = std::clamp(scrolled, caretX - box.Size().x + caretWidth, caretX);
  else scrolled = 0;
  scrolled = std::clamp(scrolled, 0.f, std::max(0.f, width + caretWidth - box.Size().x));

  painter.ClipTo({box.left - caretWidth, box.bottom, box.right, box.top});
  const float begin = box.left - scrolled, centreY = box.Centre().y;
  const auto fillLine = [&](float from, float to, glm::vec4 c) {
    painter.Fill({from, centreY - size * .62f, to, centreY + size * .62f}, c, c);
  };
  if (IsFocused() && caret != anchor)
    fillLine(begin + std::min(caretX, anchorX), begin + std::max(caretX, anchorX), selectionColour);
  painter.Text(layout, {begin, box.bottom, begin + width, box.top}, size, TextAlign::Left, textColour, false,
               glyphSize);
  caretShown = IsFocused() && IsBlinkOn(caretMovedAt);
  if (caretShown) fillLine(begin + caretX - caretWidth, begin + caretX - 1, textColour);
}

void InputField::Pointer(Act act, const EventArguments& touched) {
  Control::Pointer(act, touched);
  if (!interactable || (act != Act::Down && act != Act::Drag)) return;
  const bool wasFocused = IsFocused();
  Focus(true);
  const auto point = Canvas::ToLocal(object(), touched.at);
  if ((!wasFocused && act == Act::Down) || !point) return;  // the first press selects everything
  const float drawnAt = point->x / object().Size().x * drawn.Size().x;
  MoveTo(FromShown(layout.ByteAt((drawnAt - drawn.left - margin + scrolled) / float(fontSize))), act == Act::Drag);
}
Action* InputField::EventNamed(std::string_view name) {
  return name == "change"    ? &change
         : name == "submit"  ? &submit
         : name == "focused" ? &focused
         : name == "left"    ? &left
                             : nullptr;
}
}  // namespace engine
