#pragma once
#include <glm/glm.hpp>

namespace engine {

// What lies before a camera or in a beam of sunlight.
class Sight {
 public:
  explicit Sight(const glm::mat4& toPicture) {
    const glm::mat4 m = glm::transpose(toPicture);
    for (int i = 0; i < 6; ++i) {
      planes[i] = i % 2 ? m[3] - m[i / 2] : m[3] + m[i / 2];
      planes[i] /= glm::length(glm::vec3(planes[i]));
    }
  }
  bool Sees(glm::vec3 centre, float radius) const {
    for (const glm::vec4& p : planes)
      if (glm::dot(glm::vec3(p), centre) + p.w < -radius) return false;
    return true;
  }

 private:
  glm::vec4 planes[6];
};

}  // namespace engine
