#include "limb.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {
// Rotates a bone to point along a direction. Its x axis is perpendicular to the plane in which the limb bends, so that
// elbow pads and knees face the right way.
glm::quat RotationAlong(glm::vec3 direction, glm::vec3 side) {
  const glm::vec3 y = -direction, x = glm::normalize(side - y * glm::dot(side, y));
  return glm::quat_cast(glm::mat3(x, y, glm::cross(x, y)));
}
// Makes a vector perpendicular to a direction. If they are parallel, it returns any perpendicular one.
glm::vec3 Perpendicular(glm::vec3 vector, glm::vec3 direction) {
  vector -= direction * glm::dot(vector, direction);
  if (glm::dot(vector, vector) < 1e-8f)
    vector = std::abs(direction.y) < .9f ? glm::vec3(0, 1, 0) - direction * direction.y
                                         : glm::vec3(0, 0, 1) - direction * direction.z;
  return glm::normalize(vector);
}
}  // namespace

LimbPose SolveTwoBones(glm::vec3 shoulder, float upperLength, float lowerLength, glm::vec3 target, glm::vec3 bend,
                       bool isLeg) {
  glm::vec3 direction = target - shoulder;
  const float maxDistance = (upperLength + lowerLength) * .999f;
  const float minDistance = std::abs(upperLength - lowerLength) + 1e-3f;
  const float distance = std::clamp(glm::length(direction), minDistance, maxDistance);
  direction = glm::dot(direction, direction) > 1e-10f ? glm::normalize(direction) : glm::vec3(0, -1, 0);
  bend = Perpendicular(bend, direction);

  // The angle at the shoulder, by the law of cosines.
  const float cosine =
      (upperLength * upperLength + distance * distance - lowerLength * lowerLength) / (2 * upperLength * distance);
  const float angle = std::acos(std::clamp(cosine, -1.f, 1.f));
  const glm::vec3 upper = direction * std::cos(angle) + bend * std::sin(angle);
  const glm::vec3 lower = glm::normalize(direction * distance - upper * upperLength);
  const glm::vec3 side = isLeg ? glm::cross(bend, direction) : glm::cross(direction, bend);
  return {RotationAlong(upper, side), RotationAlong(lower, side)};
}
}  // namespace engine
