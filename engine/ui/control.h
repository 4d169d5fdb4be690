#pragma once
#include "widget.h"

namespace engine {

// Receives pointer events. A press goes to the topmost element under the pointer, or to its nearest ancestor that
// answers.
struct PointerTarget {
  enum class Act : uint8_t { Down, Up, Click, Hold, Enter, Exit, DragBegin, Drag, DragEnd, Wheel };
  virtual bool Answers(Act act) const = 0;
  virtual void Pointer(Act act, const EventArguments& touched) = 0;

 protected:
  ~PointerTarget() = default;
};

// Looks pressed while a pointer holds it, and faded with all its children while it isn't interactable.
struct Control : Widget, Events, PointerTarget {
  ReadOnly<Control, bool> interactable = true;

  void SetInteractable(bool on);

  void Disabled() override { down = over = 0; }
  bool BlocksPointer() const override { return true; }
  glm::vec4 Tint() const override;
  bool IsGrey() const override { return !interactable; }
  Action* EventNamed(std::string_view) override { return nullptr; }
  bool Answers(Act act) const override { return act <= Act::Click || act == Act::Enter || act == Act::Exit; }
  void Pointer(Act act, const EventArguments& touched) override;

 protected:
  virtual void Clicked(const EventArguments&) {}

 private:
  int down = 0, over = 0;  // number of pointers
};

struct Button : Control {
  Action click, down, up, hold;  // hold: repeats while held; no click follows

  Action* EventNamed(std::string_view name) override;
  bool Answers(Act act) const override { return act == Act::Hold ? bool(hold) : Control::Answers(act); }
  void Pointer(Act act, const EventArguments& touched) override;

 protected:
  void Clicked(const EventArguments& touched) override { Invoke(click, touched); }
};

// Passes on all events of all pointers, for elements that aren't buttons.
struct Touchable : Widget, Events, PointerTarget {
  Action click, down, up, enter, exit, dragBegin, drag, dragEnd;

  bool BlocksPointer() const override { return true; }
  Action* EventNamed(std::string_view name) override;
  bool Answers(Act act) const override;
  void Pointer(Act act, const EventArguments& touched) override;

 private:
  const Action* For(Act act) const;
};

}  // namespace engine
