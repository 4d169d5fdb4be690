#include "game/start/dev/drag_area.h"

#include "engine/ui/canvas.h"

COMPONENT(DragArea, Widget, knob, reach)

void DragArea::Pointer(Act act, const Touched& touched) {
  Ref<Canvas> canvas = object().GetAbove<Canvas>();
  const glm::vec2 at = touched.at / (canvas ? canvas->PixelsPerUnit() : 1);
  if (act == Act::Down) began = at;
  if (act == Act::Up || act == Act::DragEnd) return Let();
  if (act != Act::Drag) return;
  const glm::vec2 way = at - began;
  pulled = way * std::min(1.f, reach / std::max(glm::length(way), 1.f));
  if (knob) knob->SetAnchoredPosition(pulled);
}
void DragArea::Let() {
  pulled = {};
  if (knob) knob->SetAnchoredPosition({});
}
