#include "screen.h"

#include "world.h"

namespace engine {
static glm::ivec2 current{1920, 1080};

glm::ivec2 Screen::Size() { return current; }
void Screen::SetSize(glm::ivec2 size) {
  auto change = [size] { current = glm::clamp(size, glm::ivec2(16), glm::ivec2(8192)); };
  if (Time::frameNumber == 0) change();
  else World::AtFrameEnd(change);
}
}  // namespace engine
