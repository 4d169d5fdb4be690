/*
 * Scales a picture down by averaging blocks of pixels.
 */
#include "pixels.h"

namespace engine {
Pixels Pixels::Downscaled(glm::ivec2 to) const {
  Pixels out{to, {}};
  out.all.reserve(size_t(to.x) * size_t(to.y));
  for (int y = 0; y < to.y; ++y)
    for (int x = 0; x < to.x; ++x) {
      // When 5 columns become 2, the first covers columns 0 and 1, the second 2 to 4.
      const glm::ivec2 from = glm::ivec2(x, y) * size / to;
      // At least one pixel, which avoids a division by 0.
      const glm::ivec2 end = glm::max(from + 1, glm::ivec2(x + 1, y + 1) * size / to);
      glm::uvec4 sum(0);
      for (int v = from.y; v < end.y; ++v)
        for (int u = from.x; u < end.x; ++u) sum += glm::uvec4(all[size_t(v * size.x + u)]);
      out.all.emplace_back(sum / uint32_t((end.x - from.x) * (end.y - from.y)));
    }
  return out;
}
}  // namespace engine
