#include "game/match/hud/unstretched.h"

#include "engine/core/screen.h"

COMPONENT(Unstretched, Component)

glm::vec2 Unstretched::Stretch() {
  const glm::vec2 stretch = glm::vec2(Screen::Size()) / glm::vec2(1920, 1080);
  return stretch / std::min(stretch.x, stretch.y);
}
void Unstretched::Created() { object().SetLocalScale({1.f / Stretch(), 1}); }
