#pragma once
#include <glm/gtc/quaternion.hpp>

namespace engine {

// Two bones in a row, an arm or a leg, that bring their end to a place, all as seen from what they hang on. `bend` is
// where the elbow points, or the knee: then x is turned the other way.
struct LimbPose {
  glm::quat upper, lower;  // turns of the two bones; each lies along -y when unturned
};
LimbPose Reach(glm::vec3 shoulder, float upperLength, float lowerLength, glm::vec3 target, glm::vec3 bend, bool isLeg);

}  // namespace engine
