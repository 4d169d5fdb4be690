/*
 * Keeps a Bullet world in line with the engine's objects. Components enter and leave through Add
 * and Remove, and a collider's `impl` holds its shape, its Bullet object and its body. Step passes
 * changed positions and fields to Bullet, simulates, copies the results back and then finds and
 * reports contacts. Show places interpolated bodies between their last two steps for drawing. The
 * `moved` flag tells positions set by other code, which Bullet must take over, from those that
 * come from Bullet itself.
 */
#include "space.h"

#include <algorithm>

#include "character_controller.h"
#include "engine/core/world.h"

namespace engine {
namespace {
constexpr float maxAngularSpeed = 20;  // radians per second; thrown objects are given far more than the eye can follow

// The parts of an object's matrix. A mirrored one has a negative x scale.
struct DecomposedMatrix {
  glm::mat3 rotation;
  glm::vec3 position, scale;
  explicit DecomposedMatrix(const glm::mat4& m) : rotation(m), position(m[3]) {
    // The minimum avoids dividing by zero below when an object is scaled to nothing.
    for (int i = 0; i < 3; ++i) scale[i] = std::max(glm::length(rotation[i]), 1e-6f);
    // A negative determinant means mirrored. With x column (-2, 0, 0) and the others unscaled, the
    // scale becomes (-2, 1, 1), and dividing by it leaves a proper rotation.
    if (glm::determinant(rotation) < 0) scale.x = -scale.x;
    for (int i = 0; i < 3; ++i) rotation[i] /= scale[i];
  }
};
btMatrix3x3 ToBullet(const glm::mat3& m) {  // from columns to rows
  return {m[0].x, m[1].x, m[2].x, m[0].y, m[1].y, m[2].y, m[0].z, m[1].z, m[2].z};
}

// Removes rounding errors of the simulation: the normal of a flat floor is exactly up.
glm::vec3 SnappedToAxis(glm::vec3 n) {
  // .9999 is the cosine of about .8 degrees, so (.005, .99998, .003) becomes (0, 1, 0), while real
  // slopes stay as they are.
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
    // Bullet also reports points that are still slightly apart, which don't count as an overlap.
    found |= p.getDistance() <= 0;
    return 0;
  }
};
}  // namespace

Space& Space::Instance() {
  static Space* space = new Space;  // never destroyed: colliders may end after static destruction
  return *space;
}
// Few objects are simulated. Bullet's default pool of 4096 pairs would take 4 MB; beyond the pool it allocates singly.
btDefaultCollisionConstructionInfo Space::SmallPools() {
  btDefaultCollisionConstructionInfo info;
  info.m_defaultMaxPersistentManifoldPoolSize = 256;
  info.m_defaultMaxCollisionAlgorithmPoolSize = 256;
  return info;
}
Space::Space() {
  world.setGravity(ToBullet(Physics::gravity));
  // Bullet then skips the bounding boxes of sleeping objects, which include all unsimulated ones.
  // UpdateTransforms must therefore update the box of each collider that has moved.
  world.setForceUpdateAllAabbs(false);
  broadphase.getOverlappingPairCache()->setOverlapFilterCallback(&broadPhaseFilter);
  engine::World::OnPhase(Phase::Simulate, [this] { Step(); });
  engine::World::OnPhase(Phase::Animate, [this] { Show(); });
}

// Simulated bodies only collide with static and kinematic colliders. They pass through characters, because grenades
// start in a character's hand.
bool Space::MeetsSimulatedBodies(const Collider& c) {
  return !c.walkersOnly && !c.impl->SimulatedBody() && !IsHitbox(c) && !dynamic_cast<const CharacterController*>(&c);
}
bool Space::BroadPhaseFilter::needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const {
  const Collider *one = &Of(a), *other = &Of(b);
  // After the swap, `one` is simulated if either is. Two simulated bodies fail the test below, as
  // do two unsimulated colliders, so each pair that passes has exactly one simulated body.
  // FindContacts relies on this.
  if (!one->impl->SimulatedBody()) std::swap(one, other);
  return one->impl->SimulatedBody() && MeetsSimulatedBodies(*other);
}
bool Space::Dispatcher::needsResponse(const btCollisionObject* a, const btCollisionObject* b) {
  // Triggers still get contact points, which FindContacts needs, but they don't push anything.
  return !Of(a).trigger && !Of(b).trigger;
}

bool Space::Stops(const Collider& c, const Object& walker) {
  // Characters walk through triggers, simulated bodies and colliders of their own object.
  return !c.trigger && !c.impl->SimulatedBody() && &c.object() != &walker;
}

// ---- colliders, bodies and joints

void Space::Add(Collider& c) {
  c.impl = std::make_unique<Collider::Impl>();
  const Ref<RigidBody> b = c.object().Get<RigidBody>();
  // AddToWorld reads the body, so it must be set first. A body that becomes live later finds this
  // collider in Add(RigidBody&), so either may come first.
  SetBody(b && b->IsLive() ? b.get() : nullptr, c);
  c.impl->shape = c.MakeShape(DecomposedMatrix(c.object().Matrix()).scale);
  AddToWorld(c);
  if (dynamic_cast<CharacterController*>(&c)) walkers.push_back(&c);
}
void Space::Remove(Collider& c) {
  // This still needs `impl`, which goes last. Until then, each list that points to the collider
  // must drop it.
  RemoveFromWorld(c);
  if (RigidBody* b = c.impl->body; b && b->collider == &c) b->collider = nullptr;
  std::erase(moved, &c);
  std::erase(movedHitboxes, &c);
  std::erase(walkers, &c);
  std::erase(triggers, &c);
  c.impl.reset();
}
void Space::Reshape(Collider& c) {
  // A Bullet object is built for one shape, so it is replaced as well. `contacts` refers to the
  // collider instead, so a crouching character doesn't enter its trigger anew.
  RemoveFromWorld(c);
  c.impl->shape = c.MakeShape(DecomposedMatrix(c.object().Matrix()).scale);
  AddToWorld(c);
}
void Space::SetBody(RigidBody* b, Collider& c) {
  c.impl->body = b;
  // The first collider to arrive drives the body. Further ones remain unsimulated.
  if (b && !b->collider) b->collider = &c;
  // Erasing first keeps a trigger from being listed twice when its body changes.
  std::erase(triggers, &c);
  if (!b && c.trigger) triggers.push_back(&c);
}
void Space::Add(RigidBody& b) {
  bodies.push_back(&b);
  // This only sets pointers. The next Step notices that the Bullet object doesn't fit the body and
  // replaces it.
  for (auto& c : b.object().Components())
    if (auto* collider = dynamic_cast<Collider*>(c.get()); collider && collider->impl) SetBody(&b, *collider);
}
void Space::Remove(RigidBody& b) {
  std::erase(bodies, &b);
  for (auto& c : b.object().Components())
    if (auto* collider = dynamic_cast<Collider*>(c.get()); collider && collider->impl) SetBody(nullptr, *collider);
  // The collider outlives its body, so it returns to the world as an unsimulated one. `impl->body`
  // is null by now, which makes AddToWorld choose that kind.
  if (Collider* c = std::exchange(b.collider, nullptr); c && c->impl->SimulatedBody()) {
    RemoveFromWorld(*c);
    AddToWorld(*c);
  }
}
void Space::Remove(Joint& j) {
  std::erase_if(links, [&](Link& l) {
    if (l.joint != &j) return false;
    // The world keeps a plain pointer to the constraint, so it must let go before the link frees
    // it.
    if (l.constraint) world.removeConstraint(l.constraint.get());
    return true;
  });
}

std::unique_ptr<btRigidBody> Space::MakeSimulated(const RigidBody& b, btCollisionShape& shape) {
  btVector3 inertia(0, 0, 0);
  shape.calculateLocalInertia(b.mass, inertia);
  auto out = std::make_unique<btRigidBody>(btRigidBody::btRigidBodyConstructionInfo(b.mass, nullptr, &shape, inertia));
  if (b.continuous) {  // tests the path of a sphere within the shape when a step is longer than that
    btVector3 min, max;
    shape.getAabb(btTransform::getIdentity(), min, max);
    const btVector3 half = (max - min) / 2;
    // The smallest half extent: a box of 1 x .2 x .4 gives .1, so the test starts at steps longer
    // than .1, with a sphere of radius .08.
    const float radius = half[half.minAxis()];
    out->setCcdMotionThreshold(radius);
    out->setCcdSweptSphereRadius(.8f * radius);
  }
  return out;
}
std::unique_ptr<btCollisionObject> Space::MakeUnsimulated(btCollisionShape& shape) {
  auto out = std::make_unique<btCollisionObject>();
  out->setCollisionShape(&shape);
  // While asleep, it costs Bullet no bounding box update in each step.
  out->forceActivationState(ISLAND_SLEEPING);
  // Bullet multiplies the values of both sides, so 1 leaves the other one unchanged.
  out->setRestitution(1);  // the value of the body that falls on it applies
  out->setFriction(1);
  return out;
}
void Space::AddToWorld(Collider& c) {
  auto& impl = *c.impl;
  const bool isSimulated = impl.body && impl.body->collider == &c && !impl.body->kinematic;
  if (isSimulated) impl.object = MakeSimulated(*impl.body, *impl.shape);
  else impl.object = MakeUnsimulated(*impl.shape);
  // Adding an object to the world calls the broad phase filter, which gets from the Bullet object
  // to the collider. The pointer and `impl.object` must be set by then.
  impl.object->setUserPointer(&c);
  UpdateTransform(c);
  hasNewBodies |= isSimulated;
  // The masks admit everything, because BroadPhaseFilter makes the choice.
  if (isSimulated) world.addRigidBody(impl.SimulatedBody(), -1, -1);
  else world.addCollisionObject(impl.object.get(), -1, -1);
}
void Space::RemoveFromWorld(Collider& c) {
  if (btRigidBody* simulated = c.impl->SimulatedBody()) {
    // Constraints refer to their bodies, so they go first. The link itself stays, and Step
    // connects it again once there is a new body.
    for (Link& l : links)
      if (l.constraint &&
          (&l.constraint->getRigidBodyA() == simulated || &l.constraint->getRigidBodyB() == simulated)) {
        world.removeConstraint(l.constraint.get());
        l.constraint.reset();
      }
    world.removeRigidBody(simulated);
  } else {
    world.removeCollisionObject(c.impl->object.get());
  }
  c.impl->object.reset();
}

// ---- positions

void Space::UpdateTransform(Collider& c) {
  auto& impl = *c.impl;
  const DecomposedMatrix object(c.object().Matrix());
  impl.moved = false;
  // Scaled but not rotated. ReadFromBullet subtracts it again to get from the collider's centre to
  // the object's position.
  impl.offset = c.centre * object.scale;
  const btTransform transform(ToBullet(object.rotation), ToBullet(object.position + object.rotation * impl.offset));
  impl.object->setWorldTransform(transform);
  if (btRigidBody* simulated = impl.SimulatedBody()) {
    // Bullet spans a simulated body's bounding box over both transforms, so an old one here would
    // stretch it back to the previous place.
    simulated->setInterpolationWorldTransform(transform);
    // A sleeping body would otherwise hang in the air at its new place.
    simulated->activate(true);
    // With both steps equal, Show doesn't draw the body gliding from the old place to the new one.
    impl.body->before = impl.body->now = {object.position, glm::quat_cast(object.rotation)};
  }
}
void Space::UpdateTransforms(std::span<Collider* const> colliders) {
  for (Collider* c : colliders)
    if (c->impl->moved) {
      UpdateTransform(*c);
      // Most moving colliders never meet simulated bodies, so the search for pairs is skipped.
      broadphase.m_deferedcollide = !c->impl->SimulatedBody() && !MeetsSimulatedBodies(*c);
      world.updateSingleAabb(c->impl->object.get());
    }
  // Other changes to the world need their pairs at once.
  broadphase.m_deferedcollide = false;
}
void Space::UpdateHitboxes(glm::vec3 from, glm::vec3 ray, uint32_t layers) {
  if (!(hitboxLayers & layers)) return;
  const auto isFar = [&](const Collider* c) {
    if (!c->impl->moved) return false;  // is up to date
    const btBroadphaseProxy& box = *c->impl->object->getBroadphaseHandle();
    // Half the diagonal of the old bounding box. A sphere of this radius about the centre holds
    // the hitbox however it has turned since: a box of 2 x 2 x 1 gives 1.5.
    const float radius = (box.m_aabbMax - box.m_aabbMin).length() / 2;
    const glm::vec3 toCentre = glm::vec3(c->object().Matrix() * glm::vec4(c->centre, 1)) - from;
    // Clamping keeps the point on the ray. For a ray of 10 and a centre 12 ahead, 1.2 becomes 1,
    // the end of the ray.
    const float nearest = glm::clamp(glm::dot(toCentre, ray) / glm::dot(ray, ray), 0.f, 1.f);  // part of the ray
    return glm::distance(toCentre, ray * nearest) > radius;
  };
  // Far hitboxes stay in the list, still marked as moved, for a later ray. The others are updated
  // and removed, so a hitbox that no ray comes near costs only this test.
  const auto firstNear = std::partition(movedHitboxes.begin(), movedHitboxes.end(), isFar);
  UpdateTransforms({firstNear, movedHitboxes.end()});
  movedHitboxes.erase(firstNear, movedHitboxes.end());
  if (movedHitboxes.empty()) hitboxLayers = 0;
}

// ---- simulation

void Space::Step() {
  for (RigidBody* b : bodies)
    if (Collider* c = b->collider; c && b->kinematic == bool(c->impl->SimulatedBody())) {
      RemoveFromWorld(*c);
      AddToWorld(*c);
    }
  // A joint waits without a constraint until both of its bodies are simulated, so trying again
  // only pays after a new one was made.
  if (std::exchange(hasNewBodies, false))
    for (Link& l : links)
      if (!l.constraint) Connect(l);
  // Characters may also crouch without walking.
  for (Collider* c : walkers) static_cast<CharacterController*>(c)->UpdateShape();
  // This must precede the simulation, so that bodies start from where other code has put them.
  UpdateMoved();
  auto eachSimulated = [&](auto f) {
    for (RigidBody* b : bodies)
      if (btRigidBody* simulated = b->collider ? b->collider->impl->SimulatedBody() : nullptr) f(*b, *simulated);
  };
  eachSimulated([&](RigidBody& b, btRigidBody& simulated) { ApplyToBullet(b, simulated); });
  // With 0 substeps, Bullet simulates exactly one step of this length and doesn't collect time
  // itself.
  world.stepSimulation(float(Time::physicsStep), 0);
  eachSimulated([&](RigidBody& b, btRigidBody& simulated) { ReadFromBullet(b, simulated); });
  FindContacts();
  ReportContacts();
}
void Space::ApplyToBullet(RigidBody& b, btRigidBody& simulated) {
  const float step = float(Time::physicsStep);
  // A difference means that code has changed the velocity since the last step, so the body must
  // wake up. Comparing after the drag would find a difference in each step and keep bodies awake.
  if (b.velocity != FromBullet(simulated.getLinearVelocity()) ||
      b.angularVelocity != FromBullet(simulated.getAngularVelocity()))
    simulated.activate(true);
  // Drag 1 with a step of .02 keeps .98 of the velocity. The limit at 0 keeps a very high drag
  // from reversing the motion.
  b.velocity *= std::max(0.f, 1 - b.drag * step);
  b.angularVelocity *= std::max(0.f, 1 - b.angularDrag * step);
  if (const float speed = glm::length(b.angularVelocity); speed > maxAngularSpeed)
    b.angularVelocity *= maxAngularSpeed / speed;
  simulated.setLinearVelocity(ToBullet(b.velocity));
  simulated.setAngularVelocity(ToBullet(b.angularVelocity));
  simulated.setRestitution(b.bounce);
  simulated.setFriction(b.friction);
}
void Space::ReadFromBullet(RigidBody& b, const btRigidBody& simulated) {
  const btTransform& t = simulated.getWorldTransform();
  const btQuaternion q = t.getRotation();
  b.velocity = FromBullet(simulated.getLinearVelocity());
  b.angularVelocity = FromBullet(simulated.getAngularVelocity());
  b.before = b.now;
  b.now.rotation = glm::quat(q.w(), q.x(), q.y(), q.z());
  // The reverse of UpdateTransform: Bullet knows the centre of the collider, not the object's
  // position.
  b.now.position = FromBullet(t.getOrigin()) - b.now.rotation * b.collider->impl->offset;
  SetTransform(b, b.now);
}
void Space::SetTransform(RigidBody& b, const RigidBody::Transform& transform) {
  b.object().SetRotation(transform.rotation);
  b.object().SetPosition(transform.position);
  b.object().Matrix();
  // Cleared last, since moving the object marks its collider. If the mark stayed, the next update
  // would give Bullet the drawn position between two steps, wake the body and reset its
  // interpolation.
  b.collider->impl->moved = false;  // the collider is there already
}
void Space::Show() {
  UpdateMoved();  // keeps positions that were set since the last step
  // With a backlog of .005 and a step of .02, bodies are drawn a quarter of the way from `before`
  // to `now`.
  const float fraction = std::clamp(float(Time::physicsBacklog / Time::physicsStep), 0.f, 1.f);
  for (RigidBody* b : bodies)
    if (b->interpolated && b->collider && b->collider->impl->SimulatedBody())
      SetTransform(*b, {glm::mix(b->before.position, b->now.position, fraction),
                        glm::slerp(b->before.rotation, b->now.rotation, fraction)});
}

void Space::Connect(Link& l) {
  Object& o = l.joint->object();
  Ref<RigidBody> child = o.Get<RigidBody>(), parent = o.Parent() ? o.Parent()->GetInAncestors<RigidBody>() : nullptr;
  auto simulatedBody = [](RigidBody* b) { return b && b->collider ? b->collider->impl->SimulatedBody() : nullptr; };
  btRigidBody *parentBody = simulatedBody(parent), *childBody = simulatedBody(child);
  // The constraint stays null, so Step tries again after the next new body.
  if (!parentBody || !childBody) return;
  // In the limb's space, x points from the pivot to the centre of its collider, and z is the axis it bends about.
  const glm::vec3 centre = child->collider->centre;
  // Without an offset, the limb is taken to hang down from its pivot.
  const glm::vec3 along = glm::length(centre) > 0 ? glm::normalize(centre) : glm::vec3(0, -1, 0);
  // The helper axis must not be nearly parallel to the limb, or hardly anything would be left
  // after removing their common part. For a limb along (0, -1, 0) it is x, and `across` becomes x
  // too.
  const glm::vec3 side = std::abs(along.x) < .9f ? glm::vec3(1, 0, 0) : glm::vec3(0, 0, 1);
  const glm::vec3 across = glm::normalize(side - along * glm::dot(side, along));
  const glm::quat axes = glm::quat_cast(glm::mat3(along, glm::cross(across, along), across));
  // The parent's frame uses the neutral pose and the child's frame the current one. The limits
  // thus count from the neutral angle, not from the pose in which the joint was connected.
  const glm::quat neutral = parent->object().Rotation() * RotationFromAngles({l.joint->bend, 0, 0});
  // The pivot and the axes, relative to a body.
  const auto frameIn = [&](const btRigidBody& body, const glm::quat& rotation) {
    const glm::quat q = rotation * axes;
    return body.getWorldTransform().inverse() * btTransform(btQuaternion(q.x, q.y, q.z, q.w), ToBullet(o.Position()));
  };
  auto joint = std::make_unique<btConeTwistConstraint>(*parentBody, *childBody, frameIn(*parentBody, neutral),
                                                       frameIn(*childBody, o.Rotation()));
  joint->setLimit(glm::radians(l.joint->swing), glm::radians(l.joint->aside), glm::radians(l.joint->twist));
  world.addConstraint(joint.get(), true);
  l.constraint = std::move(joint);
}

// ---- contacts

bool Space::AreNear(const Collider& a, const Collider& b) {
  const btBroadphaseProxy &one = *a.impl->object->getBroadphaseHandle(),
                          &other = *b.impl->object->getBroadphaseHandle();
  // A cheap test of the bounding boxes, which spares most pairs the exact one.
  return TestAabbAgainstAabb2(one.m_aabbMin, one.m_aabbMax, other.m_aabbMin, other.m_aabbMax);
}
void Space::FindContacts() {
  constexpr float maxGap = .005f;  // metres
  for (Contact& contact : contacts) contact.isCurrent = false;
  for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {  // one for each pair of colliders
    const btPersistentManifold& manifold = *dispatcher.getManifoldByIndexInternal(i);
    Collider *body = &Of(manifold.getBody0()), *other = &Of(manifold.getBody1());
    const bool isSwapped = !body->impl->SimulatedBody();
    if (isSwapped) std::swap(body, other);
    for (int k = 0; k < manifold.getNumContacts(); ++k) {
      const btManifoldPoint& point = manifold.getContactPoint(k);
      // Bullet keeps points for a while after the surfaces have parted.
      if (point.getDistance() > maxGap) continue;
      // Bullet's normal points from the second object to the first. After a swap the other
      // collider is the first, so the sign changes to make it point away from the other's surface.
      const glm::vec3 normal = FromBullet(point.m_normalWorldOnB) * (isSwapped ? -1.f : 1.f);
      AddContact(*body, *other, FromBullet(point.getPositionWorldOnB()), SnappedToAxis(normal));
      break;
    }
  }
  // The broad phase filter rejects pairs without a simulated body, so characters and triggers have
  // to be compared here.
  for (Collider* walker : walkers)
    for (Collider* trigger : triggers)
      if (AreNear(*walker, *trigger)) {
        Overlap overlap;
        world.contactPairTest(walker->impl->object.get(), trigger->impl->object.get(), overlap);
        if (overlap.found) AddContact(*walker, *trigger, {}, {});
      }
}
void Space::AddContact(Collider& mine, Collider& other, glm::vec3 point, glm::vec3 normal) {
  for (Contact& contact : contacts)
    if (contact.mine == &mine && contact.touch.other == &other) {
      // A lasting contact keeps its first point and normal and its reported state, so listeners
      // hear of its beginning once.
      contact.isCurrent = true;
      return;
    }
  contacts.push_back({&mine, {&other, other.object().Layer(), point, normal}, other.trigger});
}
void Space::ReportContacts() {
  changedContacts.clear();
  std::erase_if(contacts, [&](Contact& contact) {
    // A solid contact ends silently, and only triggers report that they were left. A trigger that
    // was removed isn't found any more either, so it also counts as left.
    const bool hasBegun = !contact.isReported, hasLeft = contact.trigger && !contact.isCurrent;
    if (hasBegun || hasLeft) changedContacts.push_back(contact);
    contact.isReported = true;
    return !contact.isCurrent;
  });
  // Listeners run only when `contacts` is complete, working from copies, so they may add or remove
  // colliders.
  for (Contact& contact : changedContacts) {
    // An earlier listener may have removed the collider.
    if (!contact.mine) continue;
    Ref<Object> o = &contact.mine->object();
    // A listener may destroy the object or change its components, so both the reference and the
    // size are checked each time.
    for (size_t i = 0; o && i < o->Components().size(); ++i) {
      Component& c = *o->Components()[i];
      auto* listener = dynamic_cast<CollisionListener*>(&c);
      if (!listener || !c.IsLive()) continue;
      if (!contact.trigger) engine::Faults::Guard(c, "Touched", [&] { listener->Touched(contact.touch); });
      else if (contact.isCurrent) engine::Faults::Guard(c, "Entered", [&] { listener->Entered(contact.touch); });
      else engine::Faults::Guard(c, "Left", [&] { listener->Left(contact.touch); });
    }
  }
}
}  // namespace engine
