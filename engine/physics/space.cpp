#include "space.h"

#include <algorithm>

#include "character_controller.h"
#include "engine/core/world.h"

namespace engine {
namespace {
constexpr float fastestTurn = 20;  // radians per second; thrown objects are given far more than the eye can follow

// An object's matrix, decomposed. A mirrored one has a negative x scale.
struct Transform {
  glm::mat3 turn;
  glm::vec3 at, scale;
  explicit Transform(const glm::mat4& m) : turn(m), at(m[3]) {
    for (int i = 0; i < 3; ++i) scale[i] = std::max(glm::length(turn[i]), 1e-6f);
    if (glm::determinant(turn) < 0) scale.x = -scale.x;
    for (int i = 0; i < 3; ++i) turn[i] /= scale[i];
  }
};

// Removes rounding errors of the simulation: the normal of a flat floor is exactly up.
glm::vec3 Straightened(glm::vec3 n) {
  for (int i = 0; i < 3; ++i)
    if (std::abs(n[i]) > .9999f) {
      const float side = n[i] > 0 ? 1 : -1;
      n = glm::vec3(0);
      n[i] = side;
    }
  return n;
}

struct Overlap : btCollisionWorld::ContactResultCallback {
  bool found = false;
  btScalar addSingleResult(btManifoldPoint& p, const btCollisionObjectWrapper*, int, int,
                           const btCollisionObjectWrapper*, int, int) override {
    found |= p.getDistance() <= 0;
    return 0;
  }
};
}  // namespace

Space& Space::It() {
  static Space* space = new Space;  // never destroyed: colliders may end after static destruction
  return *space;
}
// Few objects are simulated. Bullet's default pool of 4096 pairs would take 4 MB; beyond the pool it allocates singly.
btDefaultCollisionConstructionInfo Space::Small() {
  btDefaultCollisionConstructionInfo info;
  info.m_defaultMaxPersistentManifoldPoolSize = 256;
  info.m_defaultMaxCollisionAlgorithmPoolSize = 256;
  return info;
}
Space::Space() {
  world.setGravity(ToBullet(Physics::gravity));
  world.setForceUpdateAllAabbs(false);
  broadphase.getOverlappingPairCache()->setOverlapFilterCallback(&pairs);
  engine::World::OnPhase(Phase::Simulate, [this] { Step(); });
  engine::World::OnPhase(Phase::Animate, [this] { Show(); });
}

// Simulated bodies only collide with static and kinematic colliders. They pass through characters, because grenades
// start in a character's hand.
bool Space::IsMetByFree(const Collider& c) {
  return !c.inner->Free() && !IsHitBox(c) && !dynamic_cast<const CharacterController*>(&c);
}
bool Space::Pairs::needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const {
  const Collider *one = &Of(a), *other = &Of(b);
  if (!one->inner->Free()) std::swap(one, other);
  return one->inner->Free() && IsMetByFree(*other);
}
bool Space::Dispatcher::needsResponse(const btCollisionObject* a, const btCollisionObject* b) {
  return !Of(a).trigger && !Of(b).trigger;
}

bool Space::Stops(const Collider& c, const Object& walker) {
  return !c.trigger && !c.inner->Free() && &c.object() != &walker;
}

// ---- colliders, bodies and joints

void Space::Add(Collider& c) {
  c.inner = std::make_unique<Collider::Inner>();
  const Ref<RigidBody> b = c.object().Get<RigidBody>();
  Join(b && b->IsLive() ? b.get() : nullptr, c);
  c.inner->shape = c.MakeShape(Transform(c.object().Matrix()).scale);
  Insert(c);
  if (dynamic_cast<CharacterController*>(&c)) walkers.push_back(&c);
}
void Space::Remove(Collider& c) {
  Withdraw(c);
  if (RigidBody* b = c.inner->body; b && b->collider == &c) b->collider = nullptr;
  std::erase(moved, &c);
  std::erase(movedHitBoxes, &c);
  std::erase(walkers, &c);
  std::erase(triggers, &c);
  c.inner.reset();
}
void Space::Reshape(Collider& c) {
  Withdraw(c);
  c.inner->shape = c.MakeShape(Transform(c.object().Matrix()).scale);
  Insert(c);
}
void Space::Join(RigidBody* b, Collider& c) {
  c.inner->body = b;
  if (b && !b->collider) b->collider = &c;
  std::erase(triggers, &c);
  if (!b && c.trigger) triggers.push_back(&c);
}
void Space::Add(RigidBody& b) {
  bodies.push_back(&b);
  for (auto& c : b.object().Components())
    if (auto* collider = dynamic_cast<Collider*>(c.get()); collider && collider->inner) Join(&b, *collider);
}
void Space::Remove(RigidBody& b) {
  std::erase(bodies, &b);
  for (auto& c : b.object().Components())
    if (auto* collider = dynamic_cast<Collider*>(c.get()); collider && collider->inner) Join(nullptr, *collider);
  if (Collider* c = std::exchange(b.collider, nullptr); c && c->inner->Free()) {
    Withdraw(*c);
    Insert(*c);
  }
}
void Space::Remove(Joint& j) {
  std::erase_if(links, [&](Link& l) {
    if (l.joint != &j) return false;
    if (l.constraint) world.removeConstraint(l.constraint.get());
    return true;
  });
}

void Space::Insert(Collider& c) {
  auto& in = *c.inner;
  RigidBody* b = in.body && in.body->collider == &c && !in.body->kinematic ? in.body : nullptr;
  if (b) {
    btVector3 inertia(0, 0, 0);
    in.shape->calculateLocalInertia(b->mass, inertia);
    auto free = std::make_unique<btRigidBody>(
        btRigidBody::btRigidBodyConstructionInfo(b->mass, nullptr, in.shape.get(), inertia));
    if (b->continuous) {
      btVector3 low, high;
      in.shape->getAabb(btTransform::getIdentity(), low, high);
      const btVector3 half = (high - low) / 2;
      const float r = half[half.minAxis()];
      free->setCcdMotionThreshold(r);
      free->setCcdSweptSphereRadius(.8f * r);
    }
    in.object = std::move(free);
  } else {
    in.object = std::make_unique<btCollisionObject>();
    in.object->setCollisionShape(in.shape.get());
    in.object->forceActivationState(ISLAND_SLEEPING);
    in.object->setRestitution(1);  // the value of the body that falls on it applies
    in.object->setFriction(1);
  }
  in.object->setUserPointer(&c);
  Place(c);
  mayConnect |= bool(b);
  if (b) world.addRigidBody(in.Free(), -1, -1);
  else world.addCollisionObject(in.object.get(), -1, -1);
}
void Space::Withdraw(Collider& c) {
  if (btRigidBody* free = c.inner->Free()) {
    for (Link& l : links)
      if (l.constraint && (&l.constraint->getRigidBodyA() == free || &l.constraint->getRigidBodyB() == free)) {
        world.removeConstraint(l.constraint.get());
        l.constraint.reset();
      }
    world.removeRigidBody(free);
  } else {
    world.removeCollisionObject(c.inner->object.get());
  }
  c.inner->object.reset();
}

// ---- positions

void Space::Place(Collider& c) {
  auto& in = *c.inner;
  const Transform p(c.object().Matrix());
  in.moved = false;
  in.offset = c.centre * p.scale;
  const btTransform to(btMatrix3x3(p.turn[0].x, p.turn[1].x, p.turn[2].x, p.turn[0].y, p.turn[1].y, p.turn[2].y,
                                   p.turn[0].z, p.turn[1].z, p.turn[2].z),
                       ToBullet(p.at + p.turn * in.offset));
  in.object->setWorldTransform(to);
  if (btRigidBody* free = in.Free()) {
    free->setInterpolationWorldTransform(to);
    free->activate(true);
    in.body->before = in.body->now = {p.at, glm::quat_cast(p.turn)};
  }
}
void Space::Follow(std::span<Collider* const> those) {
  for (Collider* c : those)
    if (c->inner->moved) {
      Place(*c);
      // Most moving colliders never meet simulated bodies, so the search for pairs is skipped.
      broadphase.m_deferedcollide = !c->inner->Free() && !IsMetByFree(*c);
      world.updateSingleAabb(c->inner->object.get());
    }
  broadphase.m_deferedcollide = false;
}
void Space::PlaceHitBoxes(glm::vec3 from, glm::vec3 way, uint32_t layers) {
  if (!(hitBoxLayers & layers)) return;
  const auto isFar = [&](const Collider* c) {
    if (!c->inner->moved) return false;  // has already been placed
    const btBroadphaseProxy& around = *c->inner->object->getBroadphaseHandle();
    const float reach = (around.m_aabbMax - around.m_aabbMin).length() / 2;
    const glm::vec3 to = glm::vec3(c->object().Matrix() * glm::vec4(c->centre, 1)) - from;
    const float part = glm::clamp(glm::dot(to, way) / glm::dot(way, way), 0.f, 1.f);
    return glm::distance(to, way * part) > reach;
  };
  const auto near = std::partition(movedHitBoxes.begin(), movedHitBoxes.end(), isFar);
  Follow({near, movedHitBoxes.end()});
  movedHitBoxes.erase(near, movedHitBoxes.end());
  if (movedHitBoxes.empty()) hitBoxLayers = 0;
}

// ---- simulation

void Space::Step() {
  for (RigidBody* b : bodies)
    if (Collider* c = b->collider; c && b->kinematic == bool(c->inner->Free())) {
      Withdraw(*c);
      Insert(*c);
    }
  if (std::exchange(mayConnect, false))
    for (Link& l : links)
      if (!l.constraint) Connect(l);
  for (Collider* c : walkers)
    static_cast<CharacterController*>(c)->Fit();  // characters may also crouch without walking
  World();
  auto eachFree = [&](auto f) {
    for (RigidBody* b : bodies)
      if (btRigidBody* free = b->collider ? b->collider->inner->Free() : nullptr) f(*b, *free);
  };
  eachFree([&](RigidBody& b, btRigidBody& free) { Push(b, free); });
  world.stepSimulation(float(Time::physicsStep), 0);
  eachFree([&](RigidBody& b, btRigidBody& free) { TakeOver(b, free); });
  FindMeetings();
  TellMeetings();
}
void Space::Push(RigidBody& b, btRigidBody& free) {
  const float step = float(Time::physicsStep);
  if (b.velocity != FromBullet(free.getLinearVelocity()) || b.angularVelocity != FromBullet(free.getAngularVelocity()))
    free.activate(true);
  b.velocity *= std::max(0.f, 1 - b.drag * step);
  b.angularVelocity *= std::max(0.f, 1 - b.angularDrag * step);
  if (const float speed = glm::length(b.angularVelocity); speed > fastestTurn) b.angularVelocity *= fastestTurn / speed;
  free.setLinearVelocity(ToBullet(b.velocity));
  free.setAngularVelocity(ToBullet(b.angularVelocity));
  free.setRestitution(b.bounce);
  free.setFriction(b.friction);
}
void Space::TakeOver(RigidBody& b, const btRigidBody& free) {
  const btTransform& t = free.getWorldTransform();
  const btQuaternion q = t.getRotation();
  b.velocity = FromBullet(free.getLinearVelocity());
  b.angularVelocity = FromBullet(free.getAngularVelocity());
  b.before = b.now;
  b.now.turn = glm::quat(q.w(), q.x(), q.y(), q.z());
  b.now.at = FromBullet(t.getOrigin()) - b.now.turn * b.collider->inner->offset;
  Put(b, b.now);
}
void Space::Put(RigidBody& b, const RigidBody::Pose& pose) {
  b.object().SetRotation(pose.turn);
  b.object().SetPosition(pose.at);
  b.object().Matrix();
  b.collider->inner->moved = false;  // the collider is there already
}
void Space::Show() {
  World();  // keeps positions that were set since the last step
  const float part = std::clamp(float(Time::physicsBacklog / Time::physicsStep), 0.f, 1.f);
  for (RigidBody* b : bodies)
    if (b->interpolated && b->collider && b->collider->inner->Free())
      Put(*b, {glm::mix(b->before.at, b->now.at, part), glm::slerp(b->before.turn, b->now.turn, part)});
}

void Space::Connect(Link& l) {
  Object& o = l.joint->object();
  Ref<RigidBody> limb = o.Get<RigidBody>(), trunk = o.Parent() ? o.Parent()->GetAbove<RigidBody>() : nullptr;
  auto free = [](RigidBody* b) { return b && b->collider ? b->collider->inner->Free() : nullptr; };
  btRigidBody *a = free(trunk), *b = free(limb);
  if (!a || !b) return;
  // In the limb's space, x points from the pivot to the centre of its collider, and z is the axis it bends about.
  const glm::vec3 middle = limb->collider->centre;
  const glm::vec3 along = glm::length(middle) > 0 ? glm::normalize(middle) : glm::vec3(0, -1, 0);
  const glm::vec3 side = std::abs(along.x) < .9f ? glm::vec3(1, 0, 0) : glm::vec3(0, 0, 1);
  const glm::vec3 across = glm::normalize(side - along * glm::dot(side, along));
  const glm::quat axes = glm::quat_cast(glm::mat3(along, glm::cross(across, along), across));
  const glm::quat natural = trunk->object().Rotation() * TurnOf({l.joint->bend, 0, 0});
  const auto frame = [&](const glm::quat& turn, const btRigidBody& of) {
    const glm::quat q = turn * axes;
    return of.getWorldTransform().inverse() * btTransform(btQuaternion(q.x, q.y, q.z, q.w), ToBullet(o.Position()));
  };
  auto joint = std::make_unique<btConeTwistConstraint>(*a, *b, frame(natural, *a), frame(o.Rotation(), *b));
  joint->setLimit(glm::radians(l.joint->swing), glm::radians(l.joint->aside), glm::radians(l.joint->twist));
  world.addConstraint(joint.get(), true);
  l.constraint = std::move(joint);
}

// ---- contacts

bool Space::AreNear(const Collider& a, const Collider& b) {
  const btBroadphaseProxy &one = *a.inner->object->getBroadphaseHandle(),
                          &other = *b.inner->object->getBroadphaseHandle();
  return TestAabbAgainstAabb2(one.m_aabbMin, one.m_aabbMax, other.m_aabbMin, other.m_aabbMax);
}
void Space::FindMeetings() {
  for (Meeting& m : meetings) m.lasts = false;
  for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
    const btPersistentManifold& m = *dispatcher.getManifoldByIndexInternal(i);
    Collider *one = &Of(m.getBody0()), *other = &Of(m.getBody1());
    const bool swapped = !one->inner->Free();
    if (swapped) std::swap(one, other);
    for (int k = 0; k < m.getNumContacts(); ++k) {
      const btManifoldPoint& p = m.getContactPoint(k);
      if (p.getDistance() > .005f) continue;
      Meet(*one, *other, FromBullet(p.getPositionWorldOnB()),
           Straightened(FromBullet(p.m_normalWorldOnB) * (swapped ? -1.f : 1.f)));
      break;
    }
  }
  for (Collider* walker : walkers)
    for (Collider* trigger : triggers)
      if (AreNear(*walker, *trigger)) {
        Overlap overlap;
        world.contactPairTest(walker->inner->object.get(), trigger->inner->object.get(), overlap);
        if (overlap.found) Meet(*walker, *trigger, {}, {});
      }
}
void Space::Meet(Collider& mine, Collider& other, glm::vec3 point, glm::vec3 normal) {
  for (Meeting& m : meetings)
    if (m.mine == &mine && m.touch.other == &other) {
      m.lasts = true;
      return;
    }
  meetings.push_back({&mine, {&other, other.object().Layer(), point, normal}, other.trigger});
}
void Space::TellMeetings() {
  news.clear();
  std::erase_if(meetings, [&](Meeting& m) {
    if (!m.told || (!m.lasts && m.trigger)) news.push_back(m);
    m.told = true;
    return !m.lasts;
  });
  for (Meeting& m : news) {
    if (!m.mine) continue;
    Ref<Object> o = &m.mine->object();
    for (size_t i = 0; o && i < o->Components().size(); ++i) {
      Component& c = *o->Components()[i];
      auto* watcher = dynamic_cast<TouchWatcher*>(&c);
      if (!watcher || !c.IsLive()) continue;
      if (!m.trigger) engine::Faults::Guard(c, "Touched", [&] { watcher->Touched(m.touch); });
      else if (m.lasts) engine::Faults::Guard(c, "Entered", [&] { watcher->Entered(m.touch); });
      else engine::Faults::Guard(c, "Left", [&] { watcher->Left(m.touch); });
    }
  }
}
}  // namespace engine
