#include "slider.h"

#include <cmath>

#include "canvas.h"

namespace engine {
COMPONENT(Slider, Control, value, least, most, touch, whole, upright, fill, handle)

float Slider::Clamped(float to) const {
  if (!(to > least)) return least;
  if (whole) to = std::round(to);
  return std::min(to, std::max(least, most));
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
  const int axis = upright ? 1 : 0;
  const float part = most > least ? (value - least) / (most - least) : 0;
  auto put = [&](Object* o, float from) {
    if (!o || !o->GetRect()) return;
    Rect rect = *o->GetRect();
    rect.anchorMin[axis] = from;
    rect.anchorMax[axis] = part;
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
  const int axis = upright ? 1 : 0;
  const float length = track.Size()[axis];
  if (length > 0) Set(least + (most - least) * ((*point)[axis] / length + track.GetRect()->pivot[axis]));
}
}  // namespace engine
