#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

#include "space.h"

namespace engine {
namespace {
// Bullet's own raycast hits boxes a centimetre too early, and maps consist mostly of boxes.
bool IntersectBox(glm::vec3 from, glm::vec3 ray, glm::vec3 half, float& fraction, glm::vec3& normal) {
  float entry = 0, exit = fraction;
  int side = -1;
  for (int i = 0; i < 3; ++i) {
    if (std::abs(ray[i]) < 1e-12f) {
      if (std::abs(from[i]) > half[i]) return false;
      continue;
    }
    const float near = (-std::copysign(half[i], ray[i]) - from[i]) / ray[i],
                far = (std::copysign(half[i], ray[i]) - from[i]) / ray[i];
    if (near > entry) {
      entry = near;
      side = i;
    }
    exit = std::min(exit, far);
  }
  if (side < 0 || entry > exit) return false;
  fraction = entry;
  normal = glm::vec3(0);
  normal[side] = ray[side] > 0 ? -1 : 1;
  return true;
}

struct NearestHit : btBroadphaseRayCallback, btCollisionWorld::RayResultCallback {
  const glm::vec3 from, ray;
  const btTransform start, end;
  const uint32_t layers;
  glm::vec3 normal{0};

  NearestHit(glm::vec3 f, glm::vec3 w, uint32_t l)
      : from(f),
        ray(w),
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
    if (!(layers & 1u << c.object().Layer()) || Space::HasMoved(c)) return true;
    const btTransform& at = o->getWorldTransform();
    if (o->getCollisionShape()->getShapeType() != BOX_SHAPE_PROXYTYPE) {
      btCollisionWorld::rayTestSingle(start, end, o, o->getCollisionShape(), at, *this);
    } else {
      const btVector3 half = static_cast<const btBoxShape*>(o->getCollisionShape())->getHalfExtentsWithMargin();
      const btMatrix3x3 back = at.getBasis().transpose();
      if (glm::vec3 n; IntersectBox(FromBullet(back * (start.getOrigin() - at.getOrigin())),
                                    FromBullet(back * ToBullet(ray)), FromBullet(half), m_closestHitFraction, n)) {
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

std::optional<RayHit> Physics::Raycast(glm::vec3 from, glm::vec3 direction, float length, uint32_t layers) {
  const float size = glm::length(direction);
  if (!(size > 0 && length > 0) || !std::isfinite(size + length + glm::dot(from, from))) return {};
  NearestHit hit(from, direction * (length / size), layers);
  Space::Instance().PlaceHitboxes(from, hit.ray, layers);
  Space::Instance().World().getBroadphase()->rayTest(hit.start.getOrigin(), hit.end.getOrigin(), hit);
  if (!hit.hasHit()) return {};
  const float fraction = hit.m_closestHitFraction;
  return RayHit{from + hit.ray * fraction, hit.normal, length * fraction, &Space::Of(hit.m_collisionObject)};
}
}  // namespace engine
