/*
 * Moves the row of a scroll view by whole cells at a steady speed.
 */
#include "game/lobby/events/strip.h"

#include <cmath>

COMPONENT(Strip, Component)

void Strip::Step(int cells) {
  const auto grid = Row().Get<Grid>();
  // While moving, counts from the target, so quick clicks add up. With cells 100 wide, a row at
  // -190 and one step give (-2 - 1) * 100 = -300, limited to the hidden width.
  const float cell = grid->cell.x + grid->spacing.x, from = moving ? target : Row().LocalPosition().x;
  target = std::clamp((std::round(from / cell) - float(cells)) * cell, -object().Get<ScrollView>()->Hidden().x, 0.f);
  if (!moving) moving = Run(Move());
}
void Strip::Reset() {
  moving.Stop();
  object().Get<ScrollView>()->SetNormalizedPosition({0, 1});
}
Routine Strip::Move() {
  constexpr float speed = 900;
  for (glm::vec3 at = Row().LocalPosition(); at.x != target; co_await NextFrame()) {
    const float step = speed * float(Time::frame);
    at.x += std::clamp(target - at.x, -step, step);
    Row().SetLocalPosition(at);
  }
}
