#pragma once
#include "engine/core/type.h"

class btCollisionObject;
class btCollisionShape;

namespace engine {

// What rays hit and bodies run into. Its measures grow with the object's scale and are taken when it becomes live; the
// object may move at any time, and the next ray finds it there.
class Collider : public Component, Follower {
 public:
  glm::vec3 centre{0};
  bool trigger = false;  // rays hit it, everything else passes through and is told of it

  Collider();
  ~Collider() override;
  void Enabled() override;
  void Disabled() override;

 protected:
  virtual std::shared_ptr<btCollisionShape> MakeShape(glm::vec3 scale) const = 0;

 private:
  friend class Space;
  friend class CharacterController;
  struct Inner;
  void Moved() override;
  std::unique_ptr<Inner> inner;  // while it is live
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
  float radius = .5f, height = 2;  // the height with both round ends
  Axis along = Axis::Y;

 protected:
  std::shared_ptr<btCollisionShape> MakeShape(glm::vec3 scale) const override;
};

// The form of the object's own model, without small things and fine edges. For what stands still.
class MeshCollider : public Collider {
 protected:
  std::shared_ptr<btCollisionShape> MakeShape(glm::vec3 scale) const override;
};

}  // namespace engine
