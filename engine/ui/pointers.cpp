#include "pointers.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "control.h"
#include "engine/core/screen.h"
#include "engine/core/time.h"
#include "fade_in.h"
#include "input_field.h"
#include "scroll_view.h"

namespace engine {
namespace {
using Act = PointerTarget::Act;
// Seconds until the first hold event, from there to the second, and between all others.
constexpr double holdAfter = .3, secondHoldAfter = 1, holdInterval = .1;
// Fractions of the screen's height.
constexpr float minDrag = .01f, minFingerDrag = .018f;  // a thumb rolls by about 1 mm during a tap
constexpr float fingerRadius = .027f;                   // about 2 mm

struct Finger {
  int id = 0;
  glm::vec2 at{0}, downAt{0}, offset{0};  // offset: to the element that the finger aims at
  Ref<Object> pressed, dragged, over;
  Ref<Object> start;  // the element that the finger came down on
  bool down = false, startedOnElement = false, dragging = false, held = false;
  double nextHoldAt = 0;
};
std::map<int, Finger> fingers;

bool BlocksPointer(const Object& o) {
  bool catches = false;
  EachOn<Widget>(o, [&](const Widget& w) { catches |= w.BlocksPointer(); });
  return catches;
}
bool Covers(const Object& o, glm::vec2 point) {
  for (auto& c : o.Components())
    if (auto* shape = dynamic_cast<const TouchShape*>(c.get()); shape && c->IsEnabled() && !shape->Covers(point))
      return false;
  return true;
}
Object* Topmost(glm::vec2 pixel) {
  for (Canvas* canvas : Canvas::TopToBottom()) {
    const auto& elements = canvas->Elements();
    for (auto e = elements.rbegin(); e != elements.rend(); ++e) {
      const auto point = canvas->PointOf(*e, pixel);
      if (point && e->box.Has(*point) && e->clip.Has(glm::vec2(e->plane.At(*point))) && BlocksPointer(*e->object) &&
          Covers(*e->object, *point))
        return e->object;
    }
  }
  return nullptr;
}

Ref<Object> FindTarget(Object* from, Act act) {
  for (Object* o = from; o; o = o->Parent())
    for (auto& c : o->Components())
      if (auto* target = dynamic_cast<PointerTarget*>(c.get()); target && c->IsEnabled() && target->Answers(act))
        return o;
  return nullptr;
}
void Send(const Ref<Object>& to, Act act, const Finger& finger) {
  if (!to || !to->IsShown()) return;
  EventArguments touched;
  touched.element = to.get();
  touched.at = finger.at;
  touched.finger = finger.id;
  for (size_t i = 0; to && i < to->Components().size(); ++i) {  // a callback may destroy the element
    Component& c = *to->Components()[i];
    if (auto* target = dynamic_cast<PointerTarget*>(&c); target && c.IsLive() && target->Answers(act))
      Faults::Guard(c, "pointer", [&] { target->Pointer(act, touched); });
  }
}

// If there is nothing to press under a finger, aims at the nearest element that answers.
void Aim(Finger& f) {
  f.offset = {0, 0};
  Object* top = Topmost(f.at);
  if (f.id == PointerEvent::mouse || !top || FindTarget(top, Act::Down) || FindTarget(top, Act::Drag)) return;
  constexpr int steps = 3, directions = 12;
  for (int i = 0; i < steps * directions; ++i) {
    const float distance = float(i / directions + 1) / steps * fingerRadius * float(Screen::Size().y),
                angle = float(i) * 6.2832f / directions;
    const glm::vec2 offset = distance * glm::vec2(std::cos(angle), std::sin(angle));
    if (!FindTarget(Topmost(f.at + offset), Act::Down)) continue;
    f.offset = offset;
    return;
  }
}

void MoveOver(Finger& f, Object* top) {
  const Ref<Object> now = FindTarget(top, Act::Enter), before = std::exchange(f.over, now);
  if (now.get() == before.get()) return;
  Send(before, Act::Exit, f);
  Send(now, Act::Enter, f);
}

void Down(Finger& f) {
  Aim(f);
  Object* top = Topmost(f.at + f.offset);
  MoveOver(f, top);
  f.down = true;
  f.start = top;
  f.startedOnElement = top;
  f.dragging = f.held = false;
  f.downAt = f.at;
  f.nextHoldAt = Time::realNow + holdAfter;
  if (top && FadeIn::IsAppearing(*top)) return;  // the player hasn't seen it yet
  f.pressed = FindTarget(top, Act::Down);
  f.dragged = FindTarget(top, Act::Drag);
  if (Ref<InputField> typing = InputField::Focused(); typing && &typing->object() != f.pressed.get())
    typing->Focus(false);
  const Ref<ScrollView> list = f.dragged ? f.dragged->Get<ScrollView>() : nullptr;
  if (!list || !list->IsCoasting()) return Send(f.pressed, Act::Down, f);
  f.pressed = nullptr;  // stops the list, instead of pressing what passes below the finger
  f.dragging = true;
  Send(f.dragged, Act::DragBegin, f);
}
bool IsDragged(const Object& element) {
  return std::any_of(fingers.begin(), fingers.end(), [&](const auto& finger) {
    return finger.second.dragging && finger.second.dragged.get() == &element;
  });
}
bool IsFarFromStart(const Finger& f) {
  const float threshold = f.id == PointerEvent::mouse ? minDrag : minFingerDrag;
  return glm::distance(f.at, f.downAt) >= threshold * float(Screen::Size().y);
}
void Move(Finger& f) {
  MoveOver(f, Topmost(f.at + f.offset));
  if (!f.down || !f.dragged) return;
  if (!f.dragging) {
    if (!IsFarFromStart(f)) return;
    if (f.pressed.get() != f.dragged.get())  // scrolling a list cancels the press on its row
      Send(std::exchange(f.pressed, nullptr), Act::Up, f);
    if (!f.dragged || IsDragged(*f.dragged)) return;  // takes over when the other finger is lifted
    f.dragging = true;
    Send(f.dragged, Act::DragBegin, f);
  }
  Send(f.dragged, Act::Drag, f);
}
void Up(Finger& f, bool isClick) {
  f.down = false;
  const bool wasDragging = std::exchange(f.dragging, false);
  const Ref<Object> pressed = std::exchange(f.pressed, nullptr), dragged = std::exchange(f.dragged, nullptr);
  if (pressed) {
    const bool same = isClick && !f.held && FindTarget(Topmost(f.at + f.offset), Act::Click).get() == pressed.get();
    Send(pressed, Act::Up, f);
    if (same) Send(pressed, Act::Click, f);
  }
  if (wasDragging) Send(dragged, Act::DragEnd, f);
  if (f.id == PointerEvent::mouse) return;  // the mouse still hovers, a lifted finger doesn't
  MoveOver(f, nullptr);
  fingers.erase(f.id);
}

void Handle(const PointerEvent& e) {
  using Phase = PointerEvent::Phase;
  Finger& f = fingers[e.finger];
  f.id = e.finger;
  f.at = {e.at.x, float(Screen::Size().y) - e.at.y};
  switch (e.phase) {
    case Phase::Down:
      return Down(f);
    case Phase::Move:
      return Move(f);
    case Phase::Up:
      return Up(f, true);
    case Phase::Cancel:
      return Up(f, false);
    case Phase::Wheel: {
      Finger turned = f;
      turned.at = e.wheel;
      Send(FindTarget(Topmost(f.at), Act::Wheel), Act::Wheel, turned);
    }
  }
}

}  // namespace

void Pointers::Frame() {
  for (const PointerEvent& e : PointerEvents::All()) Handle(e);
  for (auto& [id, f] : fingers) {
    if (!f.down || !f.pressed || Time::realNow < f.nextHoldAt ||
        FindTarget(f.pressed, Act::Hold).get() != f.pressed.get())
      continue;
    f.nextHoldAt = std::max(f.nextHoldAt + (f.held ? holdInterval : secondHoldAfter), Time::realNow);
    f.held = true;
    Send(f.pressed, Act::Hold, f);
  }
}
Ref<Object> Pointers::At(glm::vec2 pixel) { return Topmost({pixel.x, float(Screen::Size().y) - pixel.y}); }
bool Pointers::IsOnElement(int finger) {
  const auto found = fingers.find(finger);
  return found != fingers.end() && found->second.down && found->second.start && found->second.start->IsShown();
}
bool Pointers::HasLostElement(int finger) {
  const auto found = fingers.find(finger);
  return found != fingers.end() && found->second.down && found->second.startedOnElement && !IsOnElement(finger);
}
Ref<Object> Pointers::TappedBy(int finger) {
  return IsOnElement(finger) && !IsFarFromStart(fingers[finger]) ? fingers[finger].start : nullptr;
}
}  // namespace engine
