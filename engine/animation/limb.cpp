#include "limb.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {
// Rotates a bone to point along a direction. Its x axis is perpendicular to the plane in which the limb bends, so that
// elbow pads and knees face the right way.
glm::quat Along(glm::vec3 direction, glm::vec3 side) {
  const glm::vec3 y = -direction, x = glm::normalize(side - y * glm::dot(side, y));
  return glm::quat_cast(glm::mat3(x, y, glm::cross(x, y)));
}
}  // namespace

LimbPose Reach(glm::vec3 shoulder, float upperLength, float lowerLength, glm::vec3 target, glm::vec3 bend, bool isLeg) {
  glm::vec3 way = target - shoulder;
  const float most = (upperLength + lowerLength) * .999f, least = std::abs(upperLength - lowerLength) + 1e-3f;
  const float distance = std::clamp(glm::length(way), least, most);
  way = glm::dot(way, way) > 1e-10f ? glm::normalize(way) : glm::vec3(0, -1, 0);
  bend -= way * glm::dot(bend, way);
  if (glm::dot(bend, bend) < 1e-8f)
    bend = std::abs(way.y) < .9f ? glm::vec3(0, 1, 0) - way * way.y : glm::vec3(0, 0, 1) - way * way.z;
  bend = glm::normalize(bend);
  const float cosine =
      (upperLength * upperLength + distance * distance - lowerLength * lowerLength) / (2 * upperLength * distance);
  const float angle = std::acos(std::clamp(cosine, -1.f, 1.f));
  const glm::vec3 upper = way * std::cos(angle) + bend * std::sin(angle);
  const glm::vec3 lower = glm::normalize(way * distance - upper * upperLength);
  const glm::vec3 side = isLeg ? glm::cross(bend, way) : glm::cross(way, bend);
  return {Along(upper, side), Along(lower, side)};
}
}  // namespace engine
