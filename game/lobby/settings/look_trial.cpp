#include "game/lobby/settings/look_trial.h"

#include <cmath>

#include "engine/core/screen.h"
#include "game/match/characters/look_input.h"
#include "game/match/hud/unstretched.h"

COMPONENT(LookTrial, Component, view, apart, Begin, Drag)

void LookTrial::Drag(glm::vec2 at) {
  const glm::vec2 stretch = Unstretched::Stretch();
  const float unitsPerDegree = 18 * stretch.y / stretch.x;  // at the centre of a match's view
  const float moved = (at.x - std::exchange(last, at).x) / float(Screen::Size().y);
  const float degrees = moved * LookInput::degreesPerScreenHeight * LookInput::Speed();
  const glm::vec3 now = view->LocalPosition();
  view->SetLocalPosition({std::remainder(now.x - degrees * unitsPerDegree, apart), now.y, now.z});
}
