#pragma once
#include <glm/gtc/quaternion.hpp>

namespace engine {

// Inverse kinematics of a limb with two bones, an arm or a leg, in the space of the limb's parent. `bend` is the
// direction in which the elbow or knee points. The x axis of a leg's bones is reversed.
struct LimbPose {
  glm::quat upper, lower;  // rotations; each bone points along -y when unrotated
};
LimbPose SolveTwoBones(glm::vec3 shoulder, float upperLength, float lowerLength, glm::vec3 target, glm::vec3 bend,
                       bool isLeg);

}  // namespace engine
