/*
 * Moves a content element inside a clipped view and keeps a bar in step with it. Pointer events
 * shift the content at once, while LateFrame measures the drag speed or, without a drag, returns
 * the content to its limits and lets it coast, and then updates the bar and reports a change. The
 * bar in turn scrolls through SetNormalizedPosition. y points up, so scrolling down raises the
 * content.
 */
#include "scroll_view.h"

#include <cmath>

#include "canvas.h"
#include "engine/core/time.h"

namespace engine {
COMPONENT(ScrollBar, Control, handle)
COMPONENT(ScrollView, Widget, content, horizontal, vertical, inertia, elastic, bar)

namespace {
constexpr float speedAfterSecond = .135f;  // fraction that is left
constexpr float wheelStep = 120;
Box BoxOf(const Object& o) {
  const glm::vec2 size = o.Size(), low = -(o.GetRect() ? o.GetRect()->pivot : glm::vec2(.5f)) * size;
  return {low.x, low.y, low.x + size.x, low.y + size.y};
}
// Like a rubber band: the further it is pulled, the less it follows.
float Stretched(float overshoot, float view) {
  // Pulled 100 past the limit in a view of 400, the content follows by about 48. The result stays
  // below the size of the view.
  return overshoot == 0 ? 0 : std::copysign((1 - 1 / (std::abs(overshoot) * .55f / view + 1)) * view, overshoot);
}
}  // namespace

glm::vec2 ScrollView::Hidden() const {
  return content ? glm::max(content->Size() - object().Size(), glm::vec2(0)) : glm::vec2(0);
}

// Content that is smaller than the view stays at the top left.
glm::vec2 ScrollView::Overshoot(glm::vec2 moved) const {
  // A view 400 wide with content 1000 wide hides 600. With the content's left edge at -300 from
  // the view's, the result is 0; at -650 it is -50, and at 20 it is 20. With nothing hidden, a
  // shift either way from the top left counts as overshoot.
  const Box view = BoxOf(object()), own = BoxOf(*content);
  const glm::vec2 at = glm::vec2(content->LocalPosition()) + moved, hidden = Hidden();
  const float left = own.left + at.x - view.left, top = own.top + at.y - view.top;
  return {left > 0 ? left : std::min(0.f, left + hidden.x), top < 0 ? top : std::max(0.f, top - hidden.y)};
}
glm::vec2 ScrollView::NormalizedPosition() const {
  const glm::vec2 hidden = Hidden();
  if (!content) return {0, 1};
  const Box view = BoxOf(object()), own = BoxOf(*content);
  const glm::vec2 at(content->LocalPosition());
  return {hidden.x > 0 ? (view.left - own.left - at.x) / hidden.x : 0,
          hidden.y > 0 ? 1 - (own.top + at.y - view.top) / hidden.y : 1};
}
void ScrollView::SetNormalizedPosition(glm::vec2 to) {
  if (!content) return;
  speed = glm::vec2(0);
  Move((NormalizedPosition() - to) * Hidden());
}
void ScrollView::Move(glm::vec2 by) {
  if (by != glm::vec2(0)) content->SetLocalPosition(content->LocalPosition() + glm::vec3(by * Axes(), 0));
}

void ScrollView::Pointer(Act act, const EventArguments& touched) {
  if (!content) return;
  if (act == Act::Wheel) {
    speed = glm::vec2(0);
    const glm::vec2 by = (vertical ? glm::vec2(-touched.at.x, -touched.at.y) : glm::vec2(touched.at.y, 0)) * wheelStep;
    // Taking off the overshoot that this step would cause stops the wheel exactly at the limit,
    // even if elastic.
    return Move(by - Overshoot(by * Axes()));
  }
  // Handled before the local point is needed, so that a release ends the drag even where there is
  // none.
  if (act == Act::DragEnd) {
    dragging = false;
    if (!inertia) speed = glm::vec2(0);
    return Invoke(dragEnd, touched);
  }
  const auto point = Canvas::ToLocal(object(), touched.at);
  if (!point) return;
  if (act == Act::DragBegin) {
    dragging = true;
    grip = *point;
    start = glm::vec2(content->LocalPosition());
    speed = glm::vec2(0);
  } else if (dragging) {
    // Measured from the start of the drag, not from the previous event; otherwise Stretched would
    // damp a position that is already damped.
    const glm::vec2 wanted = (*point - grip) * Axes() + start - glm::vec2(content->LocalPosition()),
                    overshoot = Overshoot(wanted);
    const glm::vec2 size = glm::max(object().Size(), glm::vec2(1));
    Move(wanted - overshoot +
         (elastic ? glm::vec2(Stretched(overshoot.x, size.x), Stretched(overshoot.y, size.y)) : glm::vec2(0)));
  }
}

// The release of the finger won't be reported.
void ScrollView::Disabled() {
  dragging = false;
  speed = glm::vec2(0);
}

void ScrollView::LateFrame() {
  if (!content) return;
  const float time = float(Time::realFrame);
  if (dragging && time > 0) {
    const glm::vec2 now(content->LocalPosition());
    // Blending over several frames evens out irregular pointer events: at 60 frames per second,
    // each frame contributes a sixth.
    speed = glm::mix(speed, (now - last) / time, std::min(1.f, time * 10));
  } else if (Hidden() != hiddenBefore) {
    Move(-Overshoot());  // the content changed: no need to animate
  } else if (!dragging) {
    ReturnToLimits(time);
    Coast(time);
  }
  const glm::vec2 hidden = hiddenBefore = Hidden(), size = object().Size();
  if (bar) bar->Follow(*this, hidden.y > .5f ? size.y / (size.y + hidden.y) : 1);
  const glm::vec2 at(content->LocalPosition());
  const bool moved = seen && at != last;
  last = at;
  seen = true;
  if (moved) Invoke(change, {.number = NormalizedPosition()[vertical ? 1 : 0], .element = &object()});
}

void ScrollView::ReturnToLimits(float time) {
  const glm::vec2 overshoot = Overshoot() * Axes();
  glm::vec2 back(0);
  for (int axis = 0; axis < 2; ++axis) {
    if (overshoot[axis] == 0) continue;
    const bool isAnimated = elastic && std::abs(overshoot[axis]) > .5f;
    back[axis] = -overshoot[axis] * (isAnimated ? std::min(1.f, time * 12) : 1);
    // Otherwise Coast would push the content further out on this axis.
    speed[axis] = 0;
  }
  Move(back);
}
bool ScrollView::IsCoasting() const {
  constexpr float visible = 100;  // units per second; a slower list is easy to tap
  return !dragging && glm::length(speed) > visible;
}
void ScrollView::Coast(float time) {
  if (speed == glm::vec2(0)) return;
  // The power makes the slowdown independent of the frame rate: 1000 units per second become 135
  // after one second.
  speed *= std::pow(speedAfterSecond, time);
  if (glm::length(speed) < 20) speed = glm::vec2(0);
  const glm::vec2 by = speed * time * Axes();
  Move(elastic ? by : by - Overshoot(by));
}

// ---- scroll bar

float ScrollBar::Value() const { return view ? view->NormalizedPosition().y : 1; }
void ScrollBar::Set(float to) {
  if (!view) return;
  glm::vec2 at = view->NormalizedPosition();
  at.y = std::clamp(to, 0.f, 1.f);
  view->SetNormalizedPosition(at);
}
void ScrollBar::Follow(ScrollView& of, float visible) {
  view = &of;
  shown = visible;
  object().SetActive(visible < 1);
  if (!handle || !handle->GetRect()) return;
  // The handle takes up at least 8% of the bar. While elastic content is overstretched, Value()
  // leaves 0..1, hence the clamp. With 40% visible at the top, the anchors are .6 and 1.
  const float length = std::max(visible, .08f), from = std::clamp(Value(), 0.f, 1.f) * (1 - length);
  Rect rect = *handle->GetRect();
  rect.anchorMin.y = from;
  rect.anchorMax.y = from + length;
  handle->SetRect(rect);
}
void ScrollBar::Pointer(Act act, const EventArguments& touched) {
  Control::Pointer(act, touched);
  const auto point = Canvas::ToLocal(object(), touched.at);
  if (!interactable || (act != Act::Down && act != Act::Drag) || !point) return;
  const float size = object().Size().y, length = std::max(shown, .08f);
  // The inverse of Follow, with the handle's centre at the finger: on a bar of 400 with a central
  // pivot and a length of .4, a point at 80 gives (.7 - .2) / .6, about .83. A length of 1 would
  // divide by zero.
  if (size > 0 && length < 1) Set((point->y / size + object().GetRect()->pivot.y - length / 2) / (1 - length));
}
}  // namespace engine
