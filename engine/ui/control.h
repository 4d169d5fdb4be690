#pragma once
#include "widget.h"

namespace engine {

// What answers pointers. A press goes to the topmost element under it, or to the nearest around that one that answers.
struct PointerTarget {
  enum class Act : uint8_t { Down, Up, Click, Hold, Enter, Exit, DragBegin, Drag, DragEnd, Wheel };
  virtual bool Answers(Act act) const = 0;
  virtual void Pointer(Act act, const Touched& touched) = 0;

 protected:
  ~PointerTarget() = default;
};

// Looks pressed while a pointer is on it, and faint while it cannot be used, with all that is in it.
struct Control : Widget, Events, PointerTarget {
  ReadOnly<Control, bool> interactable = true;

  void SetInteractable(bool on);

  void Disabled() override { down = over = 0; }
  bool Catches() const override { return true; }
  glm::vec4 Tint() const override;
  bool IsGrey() const override { return !interactable; }
  Action* EventNamed(std::string_view) override { return nullptr; }
  bool Answers(Act act) const override { return act <= Act::Click || act == Act::Enter || act == Act::Exit; }
  void Pointer(Act act, const Touched& touched) override;

 protected:
  virtual void Clicked(const Touched&) {}

 private:
  int down = 0, over = 0;  // pointers
};

struct Button : Control {
  Action click, down, up, hold;  // hold: again and again while it is held, and then no click

  Action* EventNamed(std::string_view name) override;
  bool Answers(Act act) const override { return act == Act::Hold ? bool(hold) : Control::Answers(act); }
  void Pointer(Act act, const Touched& touched) override;

 protected:
  void Clicked(const Touched& touched) override { Tell(click, touched); }
};

// For elements that are no buttons: every event of every pointer.
struct Touchable : Widget, Events, PointerTarget {
  Action click, down, up, enter, exit, dragBegin, drag, dragEnd;

  bool Catches() const override { return true; }
  Action* EventNamed(std::string_view name) override;
  bool Answers(Act act) const override;
  void Pointer(Act act, const Touched& touched) override;

 private:
  const Action* For(Act act) const;
};

}  // namespace engine
