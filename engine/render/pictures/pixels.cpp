#include "pixels.h"

namespace engine {
Pixels Pixels::Downscaled(glm::ivec2 to) const {
  Pixels out{to, {}};
  out.all.reserve(size_t(to.x) * size_t(to.y));
  for (int y = 0; y < to.y; ++y)
    for (int x = 0; x < to.x; ++x) {
      const glm::ivec2 a = glm::ivec2(x, y) * size / to, b = glm::max(a + 1, glm::ivec2(x + 1, y + 1) * size / to);
      glm::uvec4 sum(0);
      for (int v = a.y; v < b.y; ++v)
        for (int u = a.x; u < b.x; ++u) sum += glm::uvec4(all[size_t(v * size.x + u)]);
      out.all.emplace_back(sum / uint32_t((b.x - a.x) * (b.y - a.y)));
    }
  return out;
}
}  // namespace engine
