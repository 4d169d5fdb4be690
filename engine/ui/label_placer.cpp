#include "label_placer.h"

#include <algorithm>

namespace engine {

bool LabelPlacer::Taken::Covers(glm::vec2 other, glm::vec2 otherSize) const {
  return glm::all(glm::lessThan(glm::abs(centre - other) * 2.f + .01f, size + otherSize));
}
bool LabelPlacer::IsFree(glm::vec2 centre, glm::vec2 size) const {
  return std::none_of(taken.begin(), taken.end(), [&](const Taken& one) { return one.Covers(centre, size); });
}
float LabelPlacer::Lift(glm::vec2 centre, glm::vec2 size) {
  const float start = centre.y;
  const auto findCovered = [&] {
    return std::find_if(taken.begin(), taken.end(), [&](const Taken& one) { return one.Covers(centre, size); });
  };
  for (auto one = findCovered(); one != taken.end(); one = findCovered())
    centre.y = one->centre.y + (one->size.y + size.y) / 2;
  Take(centre, size);
  return centre.y - start;
}

}  // namespace engine
