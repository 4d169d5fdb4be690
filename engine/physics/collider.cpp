#include "collider.h"

#include "space.h"

namespace engine {

Collider::Collider() = default;
Collider::~Collider() = default;
void Collider::Enabled() {
  Space::It().Add(*this);
  object().Follow(this);
}
void Collider::Disabled() {
  object().Unfollow(this);
  Space::It().Remove(*this);
}
void Collider::Moved() {
  if (inner->moved) return;
  inner->moved = true;
  Space::It().Moved(*this);
}

std::unique_ptr<btCollisionShape> BoxCollider::MakeShape(glm::vec3 scale) const {
  return std::make_unique<btBoxShape>(ToBullet(glm::abs(size * scale) * .5f));
}
std::unique_ptr<btCollisionShape> SphereCollider::MakeShape(glm::vec3 scale) const {
  const glm::vec3 s = glm::abs(scale);
  return std::make_unique<btSphereShape>(radius * std::max({s.x, s.y, s.z}));
}
std::unique_ptr<btCollisionShape> CapsuleCollider::MakeShape(glm::vec3 scale) const {
  const glm::vec3 s = glm::abs(scale);
  const int a = int(along);
  const float r = radius * std::max(s[(a + 1) % 3], s[(a + 2) % 3]), straight = std::max(0.f, height * s[a] - 2 * r);
  if (along == Axis::X) return std::make_unique<btCapsuleShapeX>(r, straight);
  if (along == Axis::Z) return std::make_unique<btCapsuleShapeZ>(r, straight);
  return std::make_unique<btCapsuleShape>(r, straight);
}

COMPONENT(Collider, Component, centre, trigger)
COMPONENT(BoxCollider, Collider, size)
COMPONENT(SphereCollider, Collider, radius)
COMPONENT(CapsuleCollider, Collider, radius, height, along)
}  // namespace engine
