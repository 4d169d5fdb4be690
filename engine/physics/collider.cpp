/*
 * Connects colliders to the space and builds their Bullet shapes. The space calls MakeShape with
 * the scale of the object, so the shapes contain the scale and Bullet's transforms need only
 * rotation and position. Mesh shapes are cached, as they are costly to build; the others are made
 * for each collider.
 */
#include "collider.h"

#include <map>
#include <tuple>

#include "engine/core/mesh_source.h"
#include "space.h"

namespace engine {

Collider::Collider() = default;
Collider::~Collider() = default;
void Collider::Enabled() {
  // Add creates `impl`, which Moved needs, so following starts after it. Disabled goes the
  // opposite way.
  Space::Instance().Add(*this);
  object().Follow(this);
}
void Collider::Disabled() {
  object().Unfollow(this);
  Space::Instance().Remove(*this);
}
void Collider::Moved() {
  // The flag stays set until the space has updated the transform, so further moves until then cost
  // nothing.
  if (impl->moved) return;
  impl->moved = true;
  Space::Instance().Moved(*this);
}

std::shared_ptr<btCollisionShape> BoxCollider::MakeShape(glm::vec3 scale) const {
  return std::make_shared<btBoxShape>(ToBullet(glm::abs(size * scale) * .5f));
}
std::shared_ptr<btCollisionShape> SphereCollider::MakeShape(glm::vec3 scale) const {
  const glm::vec3 s = glm::abs(scale);
  return std::make_shared<btSphereShape>(radius * std::max({s.x, s.y, s.z}));
}
std::shared_ptr<btCollisionShape> CapsuleCollider::MakeShape(glm::vec3 scale) const {
  const glm::vec3 s = glm::abs(scale);
  const int axis = int(along);
  // The larger scale of the two axes across counts. Along Y, `axis` is 1 and these are 2 and 0,
  // that is Z and X.
  const float r = radius * std::max(s[(axis + 1) % 3], s[(axis + 2) % 3]);
  const float straight = std::max(0.f, height * s[axis] - 2 * r);  // between the round ends
  if (along == Axis::X) return std::make_shared<btCapsuleShapeX>(r, straight);
  if (along == Axis::Z) return std::make_shared<btCapsuleShapeZ>(r, straight);
  return std::make_shared<btCapsuleShape>(r, straight);
}

namespace {
struct TriangleList {
  btTriangleMesh triangles;
  TriangleList(const std::vector<glm::vec3>& positions, glm::vec3 scale) {
    // Mirroring turns triangles inside out, and rays ignore back faces. Swapping two corners turns
    // them back.
    const bool mirrored = scale.x * scale.y * scale.z < 0;
    for (size_t i = 0; i + 2 < positions.size(); i += 3)
      triangles.addTriangle(ToBullet(positions[i] * scale), ToBullet(positions[i + (mirrored ? 2 : 1)] * scale),
                            ToBullet(positions[i + (mirrored ? 1 : 2)] * scale));
  }
};
struct MeshShape : TriangleList, btBvhTriangleMeshShape {  // the list comes first, because the shape refers to it
  MeshShape(const std::vector<glm::vec3>& positions, glm::vec3 scale, std::shared_ptr<const void> k)
      : TriangleList(positions, scale), btBvhTriangleMeshShape(&triangles, true), key(std::move(k)) {}
  std::shared_ptr<const void> key;  // keeps its address from being reused, see ShapeOf
};

// Colliders with the same model and scale share a shape, such as all crates of a map.
std::shared_ptr<btCollisionShape> ShapeOf(const MeshSource& source, glm::vec3 scale) {
  static std::map<std::tuple<const void*, float, float, float>, std::weak_ptr<btCollisionShape>> shapes;
  // This must come before the lookup: once a shape is gone, its key may be gone too, and a new
  // model could get the same address.
  std::erase_if(shapes, [](auto& one) { return one.second.expired(); });
  const std::shared_ptr<const void> key = source.MeshKey();
  std::weak_ptr<btCollisionShape>& cached = shapes[{key.get(), scale.x, scale.y, scale.z}];
  // Without a key, models can't be told apart, so each call builds its own shape.
  if (auto shape = cached.lock(); shape && key) return shape;
  const std::vector<glm::vec3> positions = source.Triangles();
  // The cache entry stays empty here, and the next call erases it.
  if (positions.size() < 3) return std::make_shared<btEmptyShape>();
  const auto shape = std::make_shared<MeshShape>(positions, scale, key);
  cached = shape;
  return shape;
}
}  // namespace
std::shared_ptr<btCollisionShape> MeshCollider::MakeShape(glm::vec3 scale) const {
  for (auto& c : object().Components())
    if (auto* source = dynamic_cast<MeshSource*>(c.get())) return ShapeOf(*source, scale);
  return std::make_shared<btEmptyShape>();
}

COMPONENT(Collider, Component, centre, trigger, walkersOnly)
COMPONENT(BoxCollider, Collider, size)
COMPONENT(SphereCollider, Collider, radius)
COMPONENT(CapsuleCollider, Collider, radius, height, along)
COMPONENT(MeshCollider, Collider)
}  // namespace engine
