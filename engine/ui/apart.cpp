/*
 * Finds a place for a box by moving it up past those already taken.
 */
#include "apart.h"

#include <algorithm>

namespace engine {

float Apart::Lift(glm::vec2 middle, glm::vec2 size) {
  const float began = middle.y;
  const auto covers = [&](const Taken& one) {
    return glm::all(glm::lessThan(glm::abs(one.middle - middle) * 2.f + .01f, one.size + size));
  };
  // Each step goes up, onto the box that was in the way, so the search ends.
  for (auto one = taken.begin(); (one = std::find_if(taken.begin(), taken.end(), covers)) != taken.end();)
    middle.y = one->middle.y + (one->size.y + size.y) / 2;
  taken.push_back({middle, size});
  return middle.y - began;
}

}  // namespace engine
