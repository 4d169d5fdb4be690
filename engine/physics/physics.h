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

  // Finds the nearest collider on one of these layers, including triggers. Ignores colliders that contain the start.
  [[nodiscard]] static std::optional<RayHit> Raycast(glm::vec3 from, glm::vec3 direction, float length,
                                                     uint32_t layers = allLayers);
};

struct Collision {
  Ref<Collider> other;            // null if it has been removed in the meantime
  int layer = 0;                  // of its object when the contact began
  glm::vec3 point{0}, normal{0};  // on the other's surface; not for triggers
};

// For components that react to contacts of their object's rigid body or character controller.
struct CollisionListener {
  virtual void Touched(const Collision&) {}  // a solid, when the contact begins; rigid bodies only
  virtual void Entered(const Collision&) {}  // a trigger that isn't part of a rigid body
  virtual void Left(const Collision&) {}

 protected:
  ~CollisionListener() = default;
};

}  // namespace engine
