#include "game/start/dev/drag_area.h"

#include "engine/ui/canvas.h"

COMPONENT(DragArea, Widget, knob, reach)

void DragArea::Pointer(Act act, const EventArguments& touched) {
  Ref<Canvas> canvas = object().GetInAncestors<Canvas>();
  const glm::vec2 at = touched.at / (canvas ? canvas->PixelsPerUnit() : 1);
  if (act == Act::Down) start = at;
  if (act == Act::Up || act == Act::DragEnd) return Release();
  if (act != Act::Drag) return;
  const glm::vec2 drag = at - start;
  offset = drag * std::min(1.f, reach / std::max(glm::length(drag), 1.f));
  if (knob) knob->SetAnchoredPosition(offset);
}
void DragArea::Release() {
  offset = {};
  if (knob) knob->SetAnchoredPosition({});
}
