#include "game/lobby/spotlight.h"

#include "engine/core/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/find.h"

COMPONENT(Spotlight, Component, on, dark, pointer, hint)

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
  Show(pointer, isSeen);
  Show(hint, isSeen);
  if (!isSeen) return;
  const float height = float(Screen::Size().y);
  glm::vec2 low, high;
  if (Canvas::ToLocal(object(), {box.from.x, height - float(box.to.y)}, low) &&
      Canvas::ToLocal(object(), {box.to.x, height - float(box.from.y)}, high))
    Place(low, high);
}
// A look through all that is shown, so not in every frame. One that comes before it in `on` may have opened.
void Spotlight::Find() {
  constexpr double seconds = .2;
  if (control && control->IsShown() && Time::realNow < lookAgain) return;
  lookAgain = Time::realNow + seconds;
  control = nullptr;
  std::string_view rest = on;
  while (!control && !rest.empty()) control = FindShown(Trim(NextPart(rest, ";"))).element;
}
void Spotlight::Place(glm::vec2 low, glm::vec2 high) {
  constexpr glm::vec2 edge(1100, 680);  // well beyond the screen's, which may still grow
  const std::pair<glm::vec2, glm::vec2> around[] = {{{-edge.x, high.y}, edge},
                                                    {-edge, {edge.x, low.y}},
                                                    {{-edge.x, low.y}, {low.x, high.y}},
                                                    {{high.x, low.y}, {edge.x, high.y}}};
  for (size_t i = 0; i < dark.size(); ++i) {
    const auto& [from, to] = around[i];
    dark[i]->SetRect({.at = (from + to) / 2.f, .size = glm::max(to - from, glm::vec2(0))});
  }

  // The arrows come from the side where there is room.
  constexpr float ring = 128, hintAway = 420;
  const glm::vec2 middle = (low + high) / 2.f;
  const float side = middle.x > 0 ? -1 : 1, half = std::max(ring, (high.x - low.x) / 2);
  pointer->object().SetLocalPosition({middle, 0});
  pointer->arrows->SetLocalAngles({0, 0, side * -90});
  pointer->arrows->SetLocalPosition({side * (half - ring), 0, 0});
  hint->SetLocalPosition({middle.x + side * (half + hintAway), middle.y, 0});
}
