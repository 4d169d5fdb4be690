#pragma once
#include "engine/assets/template.h"
#include "engine/core/read_only.h"
#include "painter.h"

namespace engine {

// A component that a canvas asks while it draws an element.
struct Widget : Component {
  virtual void Draw(Painter&, const Box&) {}               // under the element's children
  virtual void Prepare(Painter&, const Box&) {}            // the pictures and letters that it will need
  virtual bool Catches() const { return false; }           // a press ends here and does not reach what lies below
  virtual bool Clips() const { return false; }             // children are cut at its edges
  virtual bool IsInFront() const { return false; }         // drawn over all other elements, and cut by none
  virtual glm::vec4 Tint() const { return glm::vec4(1); }  // of the element and all in it
  virtual bool IsGrey() const { return false; }            // so are its colours, and those of all in it
};

// A copy is called: what it does may end whoever tells.
inline void Tell(Action action, const Touched& touched) {
  if (action) action(touched);
}

// Places the children of its element, or makes the element as large as what it holds, before it is drawn.
struct Arranger : Component {
  virtual void Arrange() = 0;
  virtual glm::vec2 Needed() const = 0;  // room for all that it places
};

// Calls f with each Widget, or each Arranger, of the element itself that is switched on.
template <class T, class F>
void EachOn(const Object& element, F f) {
  for (auto& c : element.Components())
    if (c->IsEnabled() && c->GetType().Is(TypeOf<T>())) f(static_cast<T&>(*c));
}

// For elements whose shape is not their rectangle.
struct TouchShape {
  virtual bool Covers(glm::vec2 point) const = 0;  // from its pivot

 protected:
  ~TouchShape() = default;
};

}  // namespace engine
