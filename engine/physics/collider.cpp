#include "collider.h"

#include "engine/core/mesh_source.h"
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

namespace {
struct TriangleList {
  btTriangleMesh triangles;
  TriangleList(const std::vector<glm::vec3>& corners, glm::vec3 scale) {
    const bool mirrored = scale.x * scale.y * scale.z < 0;
    for (size_t i = 0; i + 2 < corners.size(); i += 3)
      triangles.addTriangle(ToBullet(corners[i] * scale), ToBullet(corners[i + (mirrored ? 2 : 1)] * scale),
                            ToBullet(corners[i + (mirrored ? 1 : 2)] * scale));
  }
};
struct MeshShape : TriangleList, btBvhTriangleMeshShape {  // the list comes first: the shape only refers to it
  MeshShape(const std::vector<glm::vec3>& corners, glm::vec3 scale)
      : TriangleList(corners, scale), btBvhTriangleMeshShape(&triangles, true) {}
};
}  // namespace
std::unique_ptr<btCollisionShape> MeshCollider::MakeShape(glm::vec3 scale) const {
  for (auto& c : object().Components())
    if (auto* form = dynamic_cast<MeshSource*>(c.get()))
      if (const std::vector<glm::vec3> corners = form->Triangles(); corners.size() > 2)
        return std::make_unique<MeshShape>(corners, scale);
  return std::make_unique<btEmptyShape>();
}

COMPONENT(Collider, Component, centre, trigger)
COMPONENT(BoxCollider, Collider, size)
COMPONENT(SphereCollider, Collider, radius)
COMPONENT(CapsuleCollider, Collider, radius, height, along)
COMPONENT(MeshCollider, Collider)
}  // namespace engine
