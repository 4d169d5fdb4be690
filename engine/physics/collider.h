#pragma once
#include "engine/core/type.h"

class btCollisionShape;

namespace engine {

// A shape for raycasts and collisions. Its size scales with the object and is read when the component becomes live. The
// object may move at any time, and the next raycast uses its new position.
class Collider : public Component, Follower {
 public:
  glm::vec3 centre{0};
  bool trigger = false;      // hit by rays; other objects pass through and get notified
  bool walkersOnly = false;  // stops characters, but no flying or falling objects

  Collider();
  ~Collider() override;
  void Enabled() override;
  void Disabled() override;

 protected:
  virtual std::shared_ptr<btCollisionShape> MakeShape(glm::vec3 scale) const = 0;

 private:
  friend class Space;
  friend class CharacterController;
  struct Impl;
  void Moved() override;
  std::unique_ptr<Impl> impl;  // null unless live
};

class BoxCollider : public Collider {
 public:
  glm::vec3 size{1};

 protected:
  std::shared_ptr<btCollisionShape> MakeShape(glm::vec3 scale) const override;
};

class SphereCollider : public Collider {
 public:
  float radius = .5f;

 protected:
  std::shared_ptr<btCollisionShape> MakeShape(glm::vec3 scale) const override;
};

ENUM(Axis, int, X, Y, Z)

class CapsuleCollider : public Collider {
 public:
  float radius = .5f, height = 2;  // height including both round ends
  Axis along = Axis::Y;

 protected:
  std::shared_ptr<btCollisionShape> MakeShape(glm::vec3 scale) const override;
};

// The shape of the object's own model, without small details. Only for static objects.
class MeshCollider : public Collider {
 protected:
  std::shared_ptr<btCollisionShape> MakeShape(glm::vec3 scale) const override;
};

}  // namespace engine
