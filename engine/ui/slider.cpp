/*
 * Keeps a value between 0 and max and mirrors it in the anchors of a fill and a handle. A press or
 * drag is turned into a value along the track and goes through Set, which clamps it, places both
 * parts and then tells the listener.
 */
#include "slider.h"

#include <algorithm>

#include "canvas.h"

namespace engine {
COMPONENT(Slider, Control, value, max, touch, fill, handle)

float Slider::Clamped(float to) const {
  return to > 0 ? std::min(to, max) : 0;  // 0 for NaN
}
void Slider::SetQuietly(float to) {
  value = Clamped(to);
  Place();
}
void Slider::Set(float to) {
  const float before = value;
  SetQuietly(to);
  if (value != before) Invoke(change, {.number = value, .element = &object()});
}

void Slider::Place() {
  const float part = max > 0 ? value / max : 0;
  auto put = [&](Object* o, float from) {
    if (!o || !o->GetRect()) return;
    Rect rect = *o->GetRect();
    rect.anchorMin.x = from;
    rect.anchorMax.x = part;
    o->SetRect(rect);
  };
  put(fill, 0);
  put(handle, part);
}

void Slider::Pointer(Act act, const EventArguments& touched) {
  Control::Pointer(act, touched);
  if (!interactable || (act != Act::Down && act != Act::Drag)) return;
  Object& track = handle ? *handle->Parent() : object();  // may be shorter, so that the handle fits in at both ends
  const auto point = Canvas::ToLocal(track, touched.at);
  if (!point) return;
  const float length = track.Size().x;
  // With a max of 4 and a track of 200 with a central pivot, a point at -50 gives 4 * (-.25 + .5)
  // = 1.
  if (length > 0) Set(max * (point->x / length + track.GetRect()->pivot.x));
}
}  // namespace engine
