#include "screen.h"

#include "world.h"

namespace engine {
static glm::ivec2 current{1920, 1080}, device{0};

glm::ivec2 Screen::Size() { return current; }
void Screen::SetSize(glm::ivec2 size) {
  auto change = [size] { current = glm::clamp(size, glm::ivec2(16), glm::ivec2(8192)); };
  if (!World::Scene()) change();
  else World::AtFrameEnd(change);
}

glm::ivec2 Screen::Pixels() {
  if (device.x < 1 || device.y < 1) return current;
  const glm::vec2 fit = glm::vec2(device) / glm::vec2(current);
  const glm::ivec2 size(glm::round(glm::vec2(current) * std::min(fit.x, fit.y)));
  const glm::ivec2 bars = device - size;
  return std::max(bars.x, bars.y) < 4 ? device : size;  // an odd size was rounded when it was halved
}
void Screen::SetDevice(glm::ivec2 pixels) { device = pixels; }
float Screen::Density() { return float(Pixels().y) / float(current.y); }
}  // namespace engine
