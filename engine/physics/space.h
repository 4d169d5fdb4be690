#pragma once
#include <btBulletDynamicsCommon.h>

#include <span>

#include "physics.h"
#include "rigid_body.h"

namespace engine {

inline btVector3 ToBullet(glm::vec3 v) { return {v.x, v.y, v.z}; }
inline glm::vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }

// The Bullet objects of a live collider.
struct Collider::Impl {
  std::shared_ptr<btCollisionShape> shape;
  std::unique_ptr<btCollisionObject> object;
  RigidBody* body = nullptr;  // of the same object
  glm::vec3 offset{0};        // from the object to the shape's centre, in the object's rotation
  bool moved = false;

  btRigidBody* SimulatedBody() const { return btRigidBody::upcast(object.get()); }  // null unless simulated
};

// The physics world with all live colliders, based on Bullet. Other code uses it through the public classes.
class Space {
 public:
  static Space& Instance();
  static Collider& Of(const btCollisionObject* o) { return *static_cast<Collider*>(o->getUserPointer()); }
  static Collider& Of(const btBroadphaseProxy* p) { return Of(static_cast<btCollisionObject*>(p->m_clientObject)); }
  static bool Stops(const Collider& c, const Object& walker);  // whether the walker collides with it

  void Add(Collider& c);
  void Remove(Collider& c);
  void Reshape(Collider& c);  // after a change of its dimensions
  void Add(RigidBody& b);
  void Remove(RigidBody& b);
  void Add(Joint& j) {
    links.push_back({&j, nullptr});
    hasNewBodies = true;
  }
  void Remove(Joint& j);
  void Moved(Collider& c) {
    if (!IsHitbox(c)) return moved.push_back(&c);
    movedHitboxes.push_back(&c);
    hitboxLayers |= 1u << c.object().Layer();
  }

  // Up to date for everything except hitboxes: those move every frame, and few rays come near them.
  btCollisionWorld& World() {
    UpdateMoved();
    return world;
  }
  void UpdateHitboxes(glm::vec3 from, glm::vec3 ray, uint32_t layers);  // moves those on these layers near the ray
  static bool HasMoved(const Collider& c) { return c.impl->moved; }

 private:
  struct Link {
    Joint* joint;
    std::unique_ptr<btTypedConstraint> constraint;
  };
  struct Contact {
    Ref<Collider> mine;
    Collision touch;
    bool trigger, isCurrent = true, isReported = false;
  };
  struct BroadPhaseFilter : btOverlapFilterCallback {  // which pairs are worth a precise test
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override;
  };
  struct Dispatcher : btCollisionDispatcher {  // decides which contacts push bodies apart
    using btCollisionDispatcher::btCollisionDispatcher;
    bool needsResponse(const btCollisionObject* a, const btCollisionObject* b) override;
  };

  Space();
  static bool IsHitbox(const Collider& c) { return c.trigger && c.impl->body; }  // only for rays
  static bool MeetsSimulatedBodies(const Collider& c);
  void SetBody(RigidBody* b, Collider& c);  // b may be null
  void AddToWorld(Collider& c);
  static std::unique_ptr<btRigidBody> MakeSimulated(const RigidBody& b, btCollisionShape& shape);
  static std::unique_ptr<btCollisionObject> MakeUnsimulated(btCollisionShape& shape);
  void RemoveFromWorld(Collider& c);
  void UpdateTransform(Collider& c);
  void UpdateTransforms(std::span<Collider* const> colliders);  // of those that have moved
  void UpdateMoved() {
    if (!moved.empty()) UpdateTransforms(moved);
    moved.clear();
  }
  void Step();
  void ApplyToBullet(RigidBody& b, btRigidBody& simulated);
  void ReadFromBullet(RigidBody& b, const btRigidBody& simulated);
  void SetTransform(RigidBody& b, const RigidBody::Transform& transform);
  void Show();
  void Connect(Link& l);
  static bool AreNear(const Collider& a, const Collider& b);
  void FindContacts();
  void AddContact(Collider& mine, Collider& other, glm::vec3 point, glm::vec3 normal);
  void ReportContacts();

  static btDefaultCollisionConstructionInfo SmallPools();
  btDefaultCollisionConfiguration configuration{SmallPools()};
  Dispatcher dispatcher{&configuration};
  btDbvtBroadphase broadphase;
  btSequentialImpulseConstraintSolver solver;
  btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &solver, &configuration};
  BroadPhaseFilter broadPhaseFilter;
  std::vector<Collider*> moved, movedHitboxes, walkers;
  std::vector<Collider*> triggers;  // that aren't part of a rigid body
  uint32_t hitboxLayers = 0;        // of movedHitboxes
  std::vector<RigidBody*> bodies;
  std::vector<Link> links;
  bool hasNewBodies = false;  // a body has become simulated since the last check of the links
  std::vector<Contact> contacts, changedContacts;
};

}  // namespace engine
