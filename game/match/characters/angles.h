#pragma once
#include <algorithm>
#include <cmath>
#include <glm/glm.hpp>

// Degrees; 0 if one of the vectors has no length.
inline float AngleBetween(glm::vec3 a, glm::vec3 b) {
  const float lengths = glm::length(a) * glm::length(b);
  return lengths > 0 ? glm::degrees(std::acos(std::clamp(glm::dot(a, b) / lengths, -1.f, 1.f))) : 0;
}
