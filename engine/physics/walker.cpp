#include "walker.h"

#include "space.h"

namespace engine {
namespace {
constexpr glm::vec3 up{0, 1, 0};

glm::vec3 Flat(glm::vec3 v) { return {v.x, 0, v.z}; }
float SquareOf(glm::vec3 v) { return glm::dot(v, v); }

// Finds the nearest solid in the way. Ignores surfaces that the capsule moves away from, so that it can get out of what
// it overlaps.
struct Sweep : btCollisionWorld::ClosestConvexResultCallback {
  const Object& self;
  Sweep(const btVector3& from, const btVector3& to, const Object& s) : ClosestConvexResultCallback(from, to), self(s) {}
  bool needsCollision(btBroadphaseProxy* p) const override { return Space::Stops(Space::Of(p), self); }
  btScalar addSingleResult(btCollisionWorld::LocalConvexResult& r, bool inWorld) override {
    const btVector3 n =
        inWorld ? r.m_hitNormalLocal : r.m_hitCollisionObject->getWorldTransform().getBasis() * r.m_hitNormalLocal;
    if (n.dot(m_convexToWorld - m_convexFromWorld) >= -1e-6f) return 1;
    return ClosestConvexResultCallback::addSingleResult(r, inWorld);
  }
};
struct FloorRay : btCollisionWorld::ClosestRayResultCallback {
  const Object& self;
  FloorRay(const btVector3& from, const btVector3& to, const Object& s) : ClosestRayResultCallback(from, to), self(s) {}
  bool needsCollision(btBroadphaseProxy* p) const override { return Space::Stops(Space::Of(p), self); }
};
}  // namespace

float Walker::Cast(glm::vec3 from, glm::vec3 by, Hit& hit) const {
  const float length = glm::length(by), reach = length + gap;
  const btVector3 a = ToBullet(from + up * halfHeight), b = a + ToBullet(by * (reach / length));
  Sweep sweep(a, b, self);
  const btQuaternion upright = btQuaternion::getIdentity();
  Space::Instance().World().convexSweepTest(&shape, btTransform(upright, a), btTransform(upright, b), sweep);
  if (!sweep.hasHit()) return length + 1;
  hit = {FromBullet(sweep.m_hitNormalWorld), FromBullet(sweep.m_hitPointWorld)};
  return std::max(0.f, reach * sweep.m_closestHitFraction - gap);
}

glm::vec3 Walker::Slide(glm::vec3 at, glm::vec3 by) const {
  const glm::vec3 wanted = by;
  glm::vec3 normals[4];
  Hit hit;
  for (int count = 0; count < 4 && SquareOf(by) > 1e-8f;) {
    const float length = glm::length(by), distance = Cast(at, by, hit);
    at += by * (std::min(distance, length) / length);
    if (distance >= length) break;
    by *= 1 - distance / length;
    glm::vec3 n = hit.normal;
    if (n.y < walkable && n.y > -.1f) {  // treats a steep surface as a vertical wall
      n.y = 0;
      if (SquareOf(n) < 1e-6f) break;
      n = glm::normalize(n);
    }
    by -= n * glm::dot(by, n);
    for (int i = 0; i < count; ++i)
      if (glm::dot(by, normals[i]) < 0) {  // in a corner: only slides along its edge
        const glm::vec3 edge = glm::cross(normals[i], n);
        by = SquareOf(edge) < 1e-6f ? glm::vec3(0) : edge * (glm::dot(by, edge) / SquareOf(edge));
      }
    normals[count++] = n;
    if (glm::dot(by, wanted) <= 0) break;
  }
  return at;
}

// An edge has a slanted normal, so the surface behind it decides.
bool Walker::IsFloor(const Hit& hit) const {
  if (hit.normal.y >= walkable) return true;
  const glm::vec3 horizontal = Flat(hit.normal);
  if (SquareOf(horizontal) < 1e-8f) return false;
  const glm::vec3 p = hit.point - glm::normalize(horizontal) * .02f;
  FloorRay ray(ToBullet(p + up * .05f), ToBullet(p - up * .05f), self);
  Space::Instance().World().rayTest(ray.m_rayFromWorld, ray.m_rayToWorld, ray);
  return ray.hasHit() && ray.m_hitNormalWorld.y() >= walkable;
}

void Walker::Move(glm::vec3 by) {
  const bool walking = grounded && by.y <= 0;
  if (by.y > 0) {
    Hit ceiling;
    feet.y += std::min(Cast(feet, {0, by.y, 0}, ceiling), by.y);
  }
  if (const glm::vec3 horizontal = Flat(by); SquareOf(horizontal) > 1e-10f) Walk(horizontal, walking);
  grounded = false;
  if (by.y <= 0) Descend(std::max(-by.y, 1e-4f), walking);
}

void Walker::Walk(glm::vec3 horizontal, bool walking) {
  const float length = glm::length(horizontal);
  const glm::vec3 along = walking ? horizontal - ground * glm::dot(horizontal, ground) : horizontal;
  glm::vec3 reached = Slide(feet, along * (length / glm::length(along)));
  if (walking && glm::length(Flat(reached - feet)) < length * .95f) reached = StepUp(horizontal, reached);
  feet = reached;
}

// When blocked, tries the same move from one step higher, and uses it if it ends on a floor farther away.
glm::vec3 Walker::StepUp(glm::vec3 horizontal, glm::vec3 reached) const {
  Hit hit;
  const float rise = std::min(Cast(feet, up * maxStep, hit), maxStep);
  const glm::vec3 high = Slide(feet + up * rise, horizontal);
  if (rise <= 0 || glm::length(Flat(high - feet)) <= glm::length(Flat(reached - feet)) + 1e-4f) return reached;
  const float down = Cast(high, -up * rise, hit);
  return down < rise && hit.point.y < feet.y + maxStep + gap && IsFloor(hit) ? high - up * down : reached;
}

void Walker::Descend(float fall, bool walking) {
  Hit hit;
  const float reach = walking ? std::max(fall, maxStep) : fall;  // stays on the ground when walking down stairs
  float distance = Cast(feet, -up * reach, hit);
  if (distance > reach) {  // in the air
    feet.y -= fall;
    return;
  }
  grounded = IsFloor(hit);
  if (grounded) ground = hit.normal.y >= walkable ? hit.normal : up;
  else distance = std::min(distance, fall);
  feet.y -= distance;
  if (grounded) return;
  glm::vec3 slide = up * (distance - fall);  // too steep: slides off
  slide -= hit.normal * glm::dot(slide, hit.normal);
  if (SquareOf(slide) > 1e-10f)
    feet += slide * (std::min(Cast(feet, slide, hit), glm::length(slide)) / glm::length(slide));
}
}  // namespace engine
