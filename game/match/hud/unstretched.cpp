#include "game/match/hud/unstretched.h"

#include "engine/core/screen.h"

COMPONENT(Unstretched, Component)

void Unstretched::Created() {
  const glm::vec2 stretch = glm::vec2(Screen::Size()) / glm::vec2(1920, 1080);
  object().SetLocalScale({std::min(stretch.x, stretch.y) / stretch, 1});
}
