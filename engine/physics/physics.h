#pragma once
#include <optional>

#include "collider.h"

namespace engine {

struct RayHit {
  glm::vec3 point, normal;
  float distance;
  Collider* collider;
  Object& object() const { return collider->object(); }
};

struct Physics {
  static constexpr glm::vec3 gravity{0, -9.81f, 0};
  static constexpr uint32_t allLayers = ~0u;

  // The nearest collider on one of these layers, triggers too. One that the ray starts in is not hit.
  [[nodiscard]] static std::optional<RayHit> Ray(glm::vec3 from, glm::vec3 direction, float length,
                                                 uint32_t layers = allLayers);
};

struct Touch {
  Ref<Collider> other;            // none when it has gone meanwhile
  int layer = 0;                  // of its object, at the first touch
  glm::vec3 point{0}, normal{0};  // where and which way the other's surface looks; not for triggers
};

// A component that wants to know what the rigid body or character controller of its object meets.
struct TouchWatcher {
  virtual void Touched(const Touch&) {}  // a solid, when the touch begins; only rigid bodies are told
  virtual void Entered(const Touch&) {}  // a trigger that stands by itself, not one carried by a body
  virtual void Left(const Touch&) {}

 protected:
  ~TouchWatcher() = default;
};

}  // namespace engine
