#include "walker.h"

#include "space.h"

namespace engine {
namespace {
constexpr glm::vec3 up{0, 1, 0};

glm::vec3 Flat(glm::vec3 v) { return {v.x, 0, v.z}; }
float SquareOf(glm::vec3 v) { return glm::dot(v, v); }

// Finds the nearest solid in the way. Ignores surfaces that the capsule moves away from, so that it can get out of what
// it overlaps, and those that face it less than `minFacing`.
struct Sweep : btCollisionWorld::ClosestConvexResultCallback {
  const btVector3 direction;
  const Object& self;
  const uint32_t layers;
  const float minFacing;  // 1 = head-on
  Sweep(const btVector3& from, const btVector3& to, const Object& s, uint32_t l, float facing)
      : ClosestConvexResultCallback(from, to),
        direction((to - from).normalized()),
        self(s),
        layers(l),
        minFacing(facing) {}
  bool needsCollision(btBroadphaseProxy* p) const override {
    const Collider& collider = Space::Of(p);
    return layers >> collider.object().Layer() & 1 && Space::Stops(collider, self);
  }
  btScalar addSingleResult(btCollisionWorld::LocalConvexResult& r, bool inWorld) override {
    const btVector3 n =
        inWorld ? r.m_hitNormalLocal : r.m_hitCollisionObject->getWorldTransform().getBasis() * r.m_hitNormalLocal;
    if (n.dot(direction) >= -minFacing) return 1;
    return ClosestConvexResultCallback::addSingleResult(r, inWorld);
  }
};
struct FloorRay : btCollisionWorld::ClosestRayResultCallback {
  const Object& self;
  FloorRay(const btVector3& from, const btVector3& to, const Object& s) : ClosestRayResultCallback(from, to), self(s) {}
  bool needsCollision(btBroadphaseProxy* p) const override { return Space::Stops(Space::Of(p), self); }
};
}  // namespace

float Walker::Cast(glm::vec3 from, glm::vec3 displacement, Hit& hit, float minFacing) const {
  const float length = glm::length(displacement), reach = length + gap;
  const btVector3 start = ToBullet(from + up * halfHeight), end = start + ToBullet(displacement * (reach / length));
  Sweep sweep(start, end, self, layers, minFacing);
  const btQuaternion upright = btQuaternion::getIdentity();
  Space::Instance().World().convexSweepTest(&shape, btTransform(upright, start), btTransform(upright, end), sweep);
  if (!sweep.hasHit()) return length + 1;
  hit = {FromBullet(sweep.m_hitNormalWorld), FromBullet(sweep.m_hitPointWorld)};
  return std::max(0.f, reach * sweep.m_closestHitFraction - gap);
}

// May use up the gap, since it may have stood there before. Isn't stopped by steep surfaces, such as the rim of a crate
// that the walker leans against: they would overlap it by a few centimetres, or 14 below a leaning wall, and it can
// walk away from them. If it has begun to rise, both limits are slightly wider, or rounding errors would let it bob.
bool Walker::CanRise(float distance, bool hasBegun) const {
  const float minFacing = hasBegun ? .51f : .5f, tolerance = hasBegun ? gap + .002f : gap;
  Hit ceiling;
  return Cast(feet, up * distance, ceiling, minFacing) + tolerance >= distance;
}

// The part of a displacement along the edge between two surfaces.
static glm::vec3 AlongEdge(glm::vec3 displacement, glm::vec3 normalA, glm::vec3 normalB) {
  const glm::vec3 edge = glm::cross(normalA, normalB);
  return SquareOf(edge) < 1e-6f ? glm::vec3(0) : edge * (glm::dot(displacement, edge) / SquareOf(edge));
}

// Collide and slide: moves until something is in the way, then continues along its surface with the rest of the
// displacement.
glm::vec3 Walker::Slide(glm::vec3 position, glm::vec3 displacement) const {
  constexpr int maxSurfaces = 4;
  const glm::vec3 wanted = displacement;
  glm::vec3 normals[maxSurfaces];
  for (int count = 0; count < maxSurfaces && SquareOf(displacement) > 1e-8f;) {
    Hit hit;
    const float length = glm::length(displacement), distance = Cast(position, displacement, hit);
    position += displacement * (std::min(distance, length) / length);
    if (distance >= length) break;
    displacement *= 1 - distance / length;
    glm::vec3 normal = hit.normal;
    const bool isSteep = normal.y < walkable && normal.y > -.1f;
    if (isSteep) {  // treated as a vertical wall, so that the walker doesn't climb it
      normal.y = 0;
      if (SquareOf(normal) < 1e-6f) break;
      normal = glm::normalize(normal);
    }
    displacement -= normal * glm::dot(displacement, normal);
    for (int i = 0; i < count; ++i) {
      const bool isInCorner = glm::dot(displacement, normals[i]) < 0;
      if (isInCorner) displacement = AlongEdge(displacement, normals[i], normal);
    }
    normals[count++] = normal;
    if (glm::dot(displacement, wanted) <= 0) break;  // would go back
  }
  return position;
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

void Walker::Move(glm::vec3 displacement) {
  const bool isWalking = grounded && displacement.y <= 0;
  if (displacement.y > 0) {
    Hit ceiling;
    feet.y += std::min(Cast(feet, {0, displacement.y, 0}, ceiling), displacement.y);
  }
  if (const glm::vec3 horizontal = Flat(displacement); SquareOf(horizontal) > 1e-10f) Walk(horizontal, isWalking);
  grounded = false;
  if (displacement.y <= 0) Descend(std::max(-displacement.y, 1e-4f), isWalking);
}

void Walker::Walk(glm::vec3 horizontal, bool isWalking) {
  const float length = glm::length(horizontal);
  const glm::vec3 alongGround = isWalking ? horizontal - ground * glm::dot(horizontal, ground) : horizontal;
  glm::vec3 reached = Slide(feet, alongGround * (length / glm::length(alongGround)));
  const bool isBlocked = glm::length(Flat(reached - feet)) < length * .95f;
  if (isWalking && isBlocked) reached = StepUp(horizontal, reached);
  feet = reached;
}

// Tries the same move from one step higher, and uses it if it ends on a floor farther away than `reached`.
glm::vec3 Walker::StepUp(glm::vec3 horizontal, glm::vec3 reached) const {
  Hit hit;
  const float rise = std::min(Cast(feet, up * maxStep, hit), maxStep);
  const glm::vec3 high = Slide(feet + up * rise, horizontal);
  const bool isFarther = glm::length(Flat(high - feet)) > glm::length(Flat(reached - feet)) + 1e-4f;
  if (rise <= 0 || !isFarther) return reached;
  const float drop = Cast(high, -up * rise, hit);
  const bool isOnStep = drop < rise && hit.point.y < feet.y + maxStep + gap && IsFloor(hit);
  return isOnStep ? high - up * drop : reached;
}

void Walker::Descend(float fall, bool isWalking) {
  Hit hit;
  const float reach = isWalking ? std::max(fall, maxStep) : fall;  // stays on the ground when walking down stairs
  float distance = Cast(feet, -up * reach, hit);
  const bool isInAir = distance > reach;
  if (isInAir) {
    feet.y -= fall;
    return;
  }
  grounded = IsFloor(hit);
  if (grounded) ground = hit.normal.y >= walkable ? hit.normal : up;
  else distance = std::min(distance, fall);
  const float before = feet.y;
  feet.y -= distance;
  if (grounded) return;
  SlideOff(up * (distance - fall), hit.normal);
  isWedged = before - feet.y < fall * .1f;
}

// Slides down a steep surface. If another one is in the way, continues along the edge between them.
void Walker::SlideOff(glm::vec3 displacement, glm::vec3 normal) {
  displacement -= normal * glm::dot(displacement, normal);
  for (int surfaces = 1; surfaces <= 2 && SquareOf(displacement) > 1e-10f && displacement.y < 0; ++surfaces) {
    Hit hit;
    const float length = glm::length(displacement), distance = std::min(Cast(feet, displacement, hit), length);
    feet += displacement * (distance / length);
    displacement = AlongEdge(displacement * (1 - distance / length), normal, hit.normal);
  }
}
}  // namespace engine
