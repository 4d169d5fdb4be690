#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

#include "space.h"

namespace engine {
namespace {
// Bullet's own raycast hits boxes a centimetre too early, and maps consist mostly of boxes.
bool RayMeetsBox(glm::vec3 from, glm::vec3 way, glm::vec3 half, float& part, glm::vec3& normal) {
  float in = 0, out = part;
  int side = -1;
  for (int i = 0; i < 3; ++i) {
    if (std::abs(way[i]) < 1e-12f) {
      if (std::abs(from[i]) > half[i]) return false;
      continue;
    }
    const float near = (-std::copysign(half[i], way[i]) - from[i]) / way[i],
                far = (std::copysign(half[i], way[i]) - from[i]) / way[i];
    if (near > in) {
      in = near;
      side = i;
    }
    out = std::min(out, far);
  }
  if (side < 0 || in > out) return false;
  part = in;
  normal = glm::vec3(0);
  normal[side] = way[side] > 0 ? -1 : 1;
  return true;
}

struct Nearest : btBroadphaseRayCallback, btCollisionWorld::RayResultCallback {
  const glm::vec3 from, way;
  const btTransform start, end;
  const uint32_t layers;
  glm::vec3 normal{0};

  Nearest(glm::vec3 f, glm::vec3 w, uint32_t l)
      : from(f),
        way(w),
        start(btQuaternion::getIdentity(), ToBullet(f)),
        end(btQuaternion::getIdentity(), ToBullet(f + w)),
        layers(l) {
    m_flags = btTriangleRaycastCallback::kF_FilterBackfaces;
    const glm::vec3 direction = glm::normalize(w);
    for (int i = 0; i < 3; ++i) {
      m_rayDirectionInverse[i] = direction[i] == 0 ? 1e18f : 1 / direction[i];
      m_signs[i] = m_rayDirectionInverse[i] < 0;
    }
    m_lambda_max = glm::length(w);
  }
  bool process(const btBroadphaseProxy* p) override {
    auto* o = static_cast<btCollisionObject*>(p->m_clientObject);
    const Collider& c = Space::Of(o);
    if (!(layers & 1u << c.object().Layer()) || Space::IsElsewhere(c)) return true;
    const btTransform& at = o->getWorldTransform();
    if (o->getCollisionShape()->getShapeType() != BOX_SHAPE_PROXYTYPE) {
      btCollisionWorld::rayTestSingle(start, end, o, o->getCollisionShape(), at, *this);
    } else {
      const btVector3 half = static_cast<const btBoxShape*>(o->getCollisionShape())->getHalfExtentsWithMargin();
      const btMatrix3x3 back = at.getBasis().transpose();
      if (glm::vec3 n; RayMeetsBox(FromBullet(back * (start.getOrigin() - at.getOrigin())),
                                   FromBullet(back * ToBullet(way)), FromBullet(half), m_closestHitFraction, n)) {
        m_collisionObject = o;
        normal = FromBullet(at.getBasis() * ToBullet(n));
      }
    }
    return true;
  }
  btScalar addSingleResult(btCollisionWorld::LocalRayResult& r, bool inWorld) override {
    m_collisionObject = r.m_collisionObject;
    normal = FromBullet(inWorld ? r.m_hitNormalLocal
                                : r.m_collisionObject->getWorldTransform().getBasis() * r.m_hitNormalLocal);
    return m_closestHitFraction = r.m_hitFraction;
  }
};
}  // namespace

std::optional<RayHit> Physics::Ray(glm::vec3 from, glm::vec3 direction, float length, uint32_t layers) {
  const float size = glm::length(direction);
  if (!(size > 0 && length > 0) || !std::isfinite(size + length + glm::dot(from, from))) return {};
  Nearest nearest(from, direction * (length / size), layers);
  Space::It().PlaceHitBoxes(from, nearest.way, layers);
  Space::It().World().getBroadphase()->rayTest(nearest.start.getOrigin(), nearest.end.getOrigin(), nearest);
  if (!nearest.hasHit()) return {};
  const float part = nearest.m_closestHitFraction;
  return RayHit{from + nearest.way * part, nearest.normal, length * part, &Space::Of(nearest.m_collisionObject)};
}
}  // namespace engine
