/*
 * Each call moves a static counter one paint further and draws a single triangle with that paint,
 * until none is left.
 */
#include "warm_up.h"

#include "graphics.h"

namespace engine {
void WarmUp() {
  static int next = int(Paint::Flat);  // the first picture uses that one anyway
  if (next >= int(Paint::Count)) return;
  const auto paint = Paint(next++);
  if (paint == Paint::Flat) return;

  const ModelVertex corner{};
  // All corners are the same vertex, so the triangle has no area.
  const uint32_t indices[] = {0, 0, 0};
  const auto mesh = Graphics::Get().MakeModelMesh({&corner, 1}, indices);
  const PassLight light;
  const std::vector<glm::vec4> rows(5);
  Graphics::Get().Begin({.surface = paint == Paint::Shadow ? Surface::MovingShadows : Surface::Picture, .light = &light, .rows = rows});
  Graphics::Get().Draw({.paint = paint, .mesh = mesh.get(), .count = 3, .rowsEach = 5});
}
}  // namespace engine
