#pragma once
#include "engine/assets/template.h"
#include "engine/core/read_only.h"
#include "painter.h"

namespace engine {

// A component that takes part in drawing its element.
struct Widget : Component {
  virtual void Draw(Painter&, const Box&) {}               // drawn behind the element's children
  virtual void Prepare(Painter&, const Box&) {}            // creates the pictures and glyphs that it will need
  virtual bool BlocksPointer() const { return false; }     // blocks presses on what is behind it
  virtual bool Clips() const { return false; }             // children are clipped to its box
  virtual bool IsInFront() const { return false; }         // drawn over all other elements, without clipping
  virtual glm::vec4 Tint() const { return glm::vec4(1); }  // multiplied with all colours, also of descendants
  virtual bool IsGrey() const { return false; }            // draws the element and its descendants without colours
};

// Takes the action by value, because the call may destroy its owner.
inline void Invoke(Action action, const EventArguments& touched) {
  if (action) action(touched);
}

// Places the children of its element, or sizes the element to its content, before drawing.
struct Layout : Component {
  virtual void Arrange() = 0;
  virtual glm::vec2 PreferredSize() const = 0;  // size that fits all children
};

// Calls f with each enabled T (Widget or Layout) of the element itself.
template <class T, class F>
void EachOn(const Object& element, F f) {
  for (auto& c : element.Components())
    if (c->IsEnabled() && c->GetType().Is(TypeOf<T>())) f(static_cast<T&>(*c));
}

// For elements whose touch area isn't a rectangle.
struct TouchShape {
  virtual bool Covers(glm::vec2 point) const = 0;  // relative to the pivot

 protected:
  ~TouchShape() = default;
};

}  // namespace engine
