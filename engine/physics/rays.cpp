/*
 * Casts rays through Bullet's broad phase, but tests boxes itself. Raycast brings the hitboxes
 * near the ray up to date, then the broad phase passes its candidates to `process`. Boxes go to
 * TestBox and other shapes to Bullet, whose results arrive in addSingleResult. Both paths lower
 * the same m_closestHitFraction, so the nearest hit remains, whatever the order of the candidates.
 */
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

#include "space.h"

namespace engine {
namespace {
// The slab test. Bullet's own raycast hits boxes a centimetre too early, and maps consist mostly of boxes. `from` and
// `ray` are relative to the box, and `fraction` is a part of the ray. It is only changed by a nearer hit.
bool IntersectBox(glm::vec3 from, glm::vec3 ray, glm::vec3 halfSize, float& fraction, glm::vec3& normal) {
  // The ray is inside the box between `entry` and `exit`. From x = -3 with a ray of 10 along x and
  // a half size of .5, they become .25 and .35. Starting `exit` at the best fraction so far
  // rejects boxes behind it.
  float entry = 0, exit = fraction;
  int entryAxis = -1;  // -1 = the ray starts inside
  for (int axis = 0; axis < 3; ++axis) {
    // Dividing by such a component would be useless: the ray stays between the two planes of this
    // axis or never gets there.
    const bool isParallel = std::abs(ray[axis]) < 1e-12f;
    if (isParallel) {
      if (std::abs(from[axis]) > halfSize[axis]) return false;
      continue;
    }
    const float farSide = std::copysign(halfSize[axis], ray[axis]);
    const float axisEntry = (-farSide - from[axis]) / ray[axis], axisExit = (farSide - from[axis]) / ray[axis];
    if (axisEntry > entry) {
      entry = axisEntry;
      entryAxis = axis;
    }
    exit = std::min(exit, axisExit);
  }
  if (entryAxis < 0 || entry > exit) return false;
  fraction = entry;
  normal = glm::vec3(0);
  // The side that was entered faces against the ray.
  normal[entryAxis] = ray[entryAxis] > 0 ? -1 : 1;
  return true;
}

// Finds the nearest hit among the colliders whose bounding boxes are in the way. The broad phase calls `process` for
// each of them.
struct NearestHit : btBroadphaseRayCallback, btCollisionWorld::RayResultCallback {
  const glm::vec3 from, ray;
  const btTransform start, end;
  const uint32_t layers;
  glm::vec3 normal{0};

  NearestHit(glm::vec3 f, glm::vec3 r, uint32_t l)
      : from(f),
        ray(r),
        start(btQuaternion::getIdentity(), ToBullet(f)),
        end(btQuaternion::getIdentity(), ToBullet(f + r)),
        layers(l) {
    m_flags = btTriangleRaycastCallback::kF_FilterBackfaces;
    const glm::vec3 direction = glm::normalize(r);
    for (int i = 0; i < 3; ++i) {
      // The huge value stands for infinity on axes along which the ray doesn't move.
      m_rayDirectionInverse[i] = direction[i] == 0 ? 1e18f : 1 / direction[i];
      m_signs[i] = m_rayDirectionInverse[i] < 0;
    }
    m_lambda_max = glm::length(r);
  }
  bool process(const btBroadphaseProxy* proxy) override {
    auto* object = static_cast<btCollisionObject*>(proxy->m_clientObject);
    const Collider& collider = Space::Of(object);
    const bool isOnLayers = layers & 1u << collider.object().Layer();
    // UpdateHitboxes leaves hitboxes far from the ray marked as moved. Their transforms in Bullet
    // are out of date, so they must not be tested.
    if (!isOnLayers || Space::HasMoved(collider)) return true;
    if (object->getCollisionShape()->getShapeType() == BOX_SHAPE_PROXYTYPE) TestBox(*object);
    else
      btCollisionWorld::rayTestSingle(start, end, object, object->getCollisionShape(), object->getWorldTransform(),
                                      *this);
    return true;
  }
  void TestBox(const btCollisionObject& box) {
    const btTransform& transform = box.getWorldTransform();
    const btVector3 halfSize = static_cast<const btBoxShape*>(box.getCollisionShape())->getHalfExtentsWithMargin();
    // Rotating keeps lengths, so the fraction found in the box's space also applies in the world.
    const btMatrix3x3 toBox = transform.getBasis().transpose();  // the inverse of a rotation
    const glm::vec3 boxFrom = FromBullet(toBox * (start.getOrigin() - transform.getOrigin())),
                    boxRay = FromBullet(toBox * ToBullet(ray));
    glm::vec3 boxNormal;
    if (!IntersectBox(boxFrom, boxRay, FromBullet(halfSize), m_closestHitFraction, boxNormal)) return;
    // This also makes hasHit() true.
    m_collisionObject = &box;
    normal = FromBullet(transform.getBasis() * ToBullet(boxNormal));
  }
  btScalar addSingleResult(btCollisionWorld::LocalRayResult& r, bool inWorld) override {
    m_collisionObject = r.m_collisionObject;
    normal = FromBullet(inWorld ? r.m_hitNormalLocal
                                : r.m_collisionObject->getWorldTransform().getBasis() * r.m_hitNormalLocal);
    return m_closestHitFraction = r.m_hitFraction;
  }
};
}  // namespace

std::optional<RayHit> Physics::Raycast(glm::vec3 from, glm::vec3 direction, float length, uint32_t layers) {
  const float size = glm::length(direction);
  // Written as a negation, so that NaN fails as well.
  if (!(size > 0 && length > 0) || !std::isfinite(size + length + glm::dot(from, from))) return {};
  NearestHit hit(from, direction * (length / size), layers);
  Space::Instance().UpdateHitboxes(from, hit.ray, layers);
  Space::Instance().World().getBroadphase()->rayTest(hit.start.getOrigin(), hit.end.getOrigin(), hit);
  if (!hit.hasHit()) return {};
  const float fraction = hit.m_closestHitFraction;
  // `hit.ray` is exactly `length` long, so the fraction gives the distance: .25 of 20 is 5.
  return RayHit{from + hit.ray * fraction, hit.normal, length * fraction, &Space::Of(hit.m_collisionObject)};
}
}  // namespace engine
