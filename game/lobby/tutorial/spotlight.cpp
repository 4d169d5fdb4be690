#include "game/lobby/tutorial/spotlight.h"

#include "engine/core/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/find.h"

COMPONENT(Spotlight, Component, on, dark, frame, pointer, hint)

void Spotlight::PointAt(const std::string& paths) {
  if (std::exchange(on, paths) != paths) control = nullptr;
}
void Spotlight::Enabled() {
  control = nullptr;
  LateFrame();
}
void Spotlight::LateFrame() {
  Find();
  const PixelBox box = control ? PixelsOf(*control) : PixelBox{};
  const bool isSeen = box.from.x < box.to.x && box.from.y < box.to.y;
  for (const auto& side : dark) Show(side, isSeen);
  Show(frame, isSeen);
  Show(pointer, isSeen);
  Show(hint, isSeen);
  if (!isSeen) return;
  const float height = float(Screen::Size().y);
  const auto low = Canvas::ToLocal(object(), {box.from.x, height - float(box.to.y)}),
             high = Canvas::ToLocal(object(), {box.to.x, height - float(box.from.y)});
  if (low && high) Place(*low, *high);
}
// Searches all visible elements, so not in every frame. A control that comes earlier in `on` may have appeared.
void Spotlight::Find() {
  constexpr double seconds = .2;
  if (control && control->IsShown() && Time::realNow < nextSearchAt) return;
  nextSearchAt = Time::realNow + seconds;
  control = nullptr;
  std::string_view rest = on;
  while (!control && !rest.empty()) control = FindShown(Trim(NextPart(rest, ";"))).element;
}
void Spotlight::Place(glm::vec2 low, glm::vec2 high) {
  constexpr glm::vec2 edge(1100, 680);  // far beyond the edges of the screen, which may still grow
  const std::pair<glm::vec2, glm::vec2> around[] = {{{-edge.x, high.y}, edge},
                                                    {-edge, {edge.x, low.y}},
                                                    {{-edge.x, low.y}, {low.x, high.y}},
                                                    {{high.x, low.y}, {edge.x, high.y}}};
  for (size_t i = 0; i < dark.size(); ++i) {
    const auto& [from, to] = around[i];
    dark[i]->SetRect({.at = (from + to) / 2.f, .size = glm::max(to - from, glm::vec2(0))});
  }

  // The arrows come from the side that has more room.
  constexpr float far = 272, hintHalfWidth = 164;
  const glm::vec2 middle = (low + high) / 2.f;
  const float side = middle.x > 0 ? -1 : 1, edgeX = side < 0 ? low.x : high.x;
  frame->SetRect({.at = middle, .size = high - low});
  pointer->object().SetLocalPosition({edgeX, middle.y, 0});
  pointer->arrows->SetLocalAngles({0, 0, side * -90});
  hint->SetLocalPosition({edgeX + side * (far + hintHalfWidth), middle.y, 0});
}
