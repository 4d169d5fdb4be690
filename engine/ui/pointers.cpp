#include "pointers.h"

#include <algorithm>
#include <cmath>

#include "control.h"
#include "engine/core/screen.h"
#include "engine/core/time.h"
#include "input_field.h"

namespace engine {
namespace {
using Act = PointerTarget::Act;
constexpr double holdAfter = .3, holdOn = 1, holdAgain = .1;  // one step, time to let go, then a run
constexpr float dragAfter = .01f;                             // of the picture's height
constexpr float wide = .027f;                                 // so is a finger: 2 millimetres to each side

struct Finger {
  int id;
  glm::vec2 at{0}, downAt{0}, aside{0};  // aside: from where it is to what it means
  Ref<Object> pressed, dragged, over;
  bool down = false, onElement = false, dragging = false, held = false;
  double nextHoldAt = 0;
};
std::vector<Finger> fingers;

Finger& FingerOf(int id) {
  for (Finger& f : fingers)
    if (f.id == id) return f;
  fingers.push_back({id});
  return fingers.back();
}

bool Catches(const Object& o) {
  bool catches = false;
  EachOn<Widget>(o, [&](const Widget& w) { catches |= w.Catches(); });
  return catches;
}
bool Covers(const Object& o, glm::vec2 point) {
  for (auto& c : o.Components())
    if (auto* shape = dynamic_cast<const TouchShape*>(c.get()); shape && c->IsEnabled() && !shape->Covers(point))
      return false;
  return true;
}
Object* Topmost(glm::vec2 pixel) {
  for (Canvas* canvas : Canvas::FromTop()) {
    const auto& elements = canvas->Elements();
    for (auto e = elements.rbegin(); e != elements.rend(); ++e) {
      glm::vec2 point;
      if (canvas->Find(*e, pixel, point) && e->box.Has(point) && e->clip.Has(glm::vec2(e->plane.At(point))) &&
          Catches(*e->object) && Covers(*e->object, point))
        return e->object;
    }
  }
  return nullptr;
}

Ref<Object> WhoAnswers(Object* from, Act act) {
  for (Object* o = from; o; o = o->Parent())
    for (auto& c : o->Components())
      if (auto* target = dynamic_cast<PointerTarget*>(c.get()); target && c->IsEnabled() && target->Answers(act))
        return o;
  return nullptr;
}
void Send(const Ref<Object>& to, Act act, const Finger& finger) {
  if (!to || !to->IsShown()) return;
  Touched touched;
  touched.element = to.get();
  touched.at = finger.at;
  touched.finger = finger.id;
  const Ref<Object> kept = to;  // a callback may end fingers and elements alike
  for (size_t i = 0; kept && i < kept->Components().size(); ++i) {
    Component& c = *kept->Components()[i];
    if (auto* target = dynamic_cast<PointerTarget*>(&c); target && c.IsLive() && target->Answers(act))
      Faults::Guard(c, "pointer", [&] { target->Pointer(act, touched); });
  }
}

// Where nothing answers a finger, it means what is nearest.
void Aim(Finger& f) {
  f.aside = {0, 0};
  Object* top = Topmost(f.at);
  if (f.id == PointerEvent::mouse || !top || WhoAnswers(top, Act::Down) || WhoAnswers(top, Act::Drag)) return;
  constexpr int steps = 3, ways = 12;
  for (int i = 0; i < steps * ways; ++i) {
    const float far = float(i / ways + 1) / steps * wide * float(Screen::Size().y), turn = float(i) * 6.2832f / ways;
    const glm::vec2 aside = far * glm::vec2(std::cos(turn), std::sin(turn));
    if (!WhoAnswers(Topmost(f.at + aside), Act::Down)) continue;
    f.aside = aside;
    return;
  }
}

void MoveOver(int id, Object* top) {
  const Ref<Object> now = WhoAnswers(top, Act::Enter), before = FingerOf(id).over;
  if (now.get() == before.get()) return;
  FingerOf(id).over = now;
  const Finger finger = FingerOf(id);
  Send(before, Act::Exit, finger);
  Send(now, Act::Enter, finger);
}

void Down(int id) {
  Aim(FingerOf(id));
  Object* top = Topmost(FingerOf(id).at + FingerOf(id).aside);
  MoveOver(id, top);
  Finger& f = FingerOf(id);
  f.down = true;
  f.onElement = top;
  f.dragging = f.held = false;
  f.downAt = f.at;
  f.nextHoldAt = Time::realNow + holdAfter;
  f.pressed = WhoAnswers(top, Act::Down);
  f.dragged = WhoAnswers(top, Act::Drag);
  if (Ref<InputField> typing = InputField::Focused(); typing && &typing->object() != f.pressed.get())
    typing->Focus(false);
  Send(FingerOf(id).pressed, Act::Down, Finger(FingerOf(id)));
}
void Move(int id) {
  MoveOver(id, Topmost(FingerOf(id).at + FingerOf(id).aside));
  Finger& f = FingerOf(id);
  if (!f.down || !f.dragged) return;
  if (!f.dragging) {
    if (glm::distance(f.at, f.downAt) < dragAfter * float(Screen::Size().y)) return;
    f.dragging = true;
    if (f.pressed && f.pressed.get() != f.dragged.get()) {  // the list is moved, its row is not meant
      const Finger before = f;
      f.pressed = nullptr;
      Send(before.pressed, Act::Up, before);
    }
    Send(FingerOf(id).dragged, Act::DragBegin, Finger(FingerOf(id)));
  }
  Send(FingerOf(id).dragged, Act::Drag, Finger(FingerOf(id)));
}
void Up(int id, bool counts) {
  const Finger f = FingerOf(id);
  Finger& left = FingerOf(id);
  left.down = left.dragging = false;
  left.pressed = left.dragged = nullptr;
  if (f.pressed) {
    const bool same = counts && !f.held && WhoAnswers(Topmost(f.at + f.aside), Act::Click).get() == f.pressed.get();
    Send(f.pressed, Act::Up, f);
    if (same) Send(f.pressed, Act::Click, f);
  }
  if (f.dragging) Send(f.dragged, Act::DragEnd, f);
  if (id != PointerEvent::mouse) {  // a lifted finger is nowhere; the mouse still is
    MoveOver(id, nullptr);
    std::erase_if(fingers, [id](const Finger& x) { return x.id == id && !x.down; });
  }
}

void Handle(const PointerEvent& e) {
  using Phase = PointerEvent::Phase;
  Finger& f = FingerOf(e.finger);
  f.at = {e.at.x, float(Screen::Size().y) - e.at.y};
  switch (e.phase) {
    case Phase::Down:
      return Down(e.finger);
    case Phase::Move:
      return Move(e.finger);
    case Phase::Up:
      return Up(e.finger, true);
    case Phase::Cancel:
      return Up(e.finger, false);
    case Phase::Wheel: {
      Finger turned = f;
      turned.at = e.wheel;
      Send(WhoAnswers(Topmost(f.at), Act::Wheel), Act::Wheel, turned);
    }
  }
}

}  // namespace

void Pointers::Frame() {
  for (const PointerEvent& e : PointerEvents::All()) Handle(e);
  for (size_t i = 0; i < fingers.size(); ++i) {
    Finger& f = fingers[i];
    if (!f.down || !f.pressed || Time::realNow < f.nextHoldAt ||
        WhoAnswers(f.pressed, Act::Hold).get() != f.pressed.get())
      continue;
    f.nextHoldAt = std::max(f.nextHoldAt + (f.held ? holdAgain : holdOn), Time::realNow);
    f.held = true;
    Send(f.pressed, Act::Hold, Finger(f));
  }
}
Ref<Object> Pointers::At(glm::vec2 pixel) { return Topmost({pixel.x, float(Screen::Size().y) - pixel.y}); }
bool Pointers::IsOnElement(int finger) {
  return std::any_of(fingers.begin(), fingers.end(),
                     [finger](const Finger& f) { return f.id == finger && f.down && f.onElement; });
}
}  // namespace engine
