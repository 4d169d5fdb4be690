#include "engine/core/mesh_source.h"
#include "space.h"

// A single triangle that faces up.
struct Slab : Component, MeshSource {
  std::vector<glm::vec3> Triangles() const override { return {{0, 0, 0}, {0, 0, 4}, {4, 0, 0}}; }
};
COMPONENT(Slab, Component)

struct Raycasts : SpaceTest {};

TEST_F(Raycasts, HitTheNearestColliderOrTriggerOfTheirLayers) {
  Box({0, 0, 10}, {2, 2, 2}, Layer::Wood);
  Box({0, 0, 5}, {2, 2, 2}, Layer::Sea, {}, true);
  const uint32_t wood = 1u << int(Layer::Wood);
  auto hit = Physics::Raycast({0, .5f, 0}, {0, 0, 3}, 100);
  ASSERT_TRUE(hit);
  EXPECT_EQ(hit->object().Layer(), int(Layer::Sea));
  EXPECT_NEAR(hit->distance, 4, 1e-4);
  EXPECT_LT(glm::distance(hit->point, {0, .5f, 4}), 1e-4);
  EXPECT_LT(glm::distance(hit->normal, {0, 0, -1}), 1e-4);
  EXPECT_NEAR(Physics::Raycast({0, 0, 0}, {0, 0, 1}, 100, wood)->distance, 9, 1e-4);
  EXPECT_FALSE(Physics::Raycast({0, 0, 0}, {0, 0, 1}, 8.9f, wood));
  EXPECT_FALSE(Physics::Raycast({0, 0, 10}, {0, 0, 1}, 100)) << "the ray starts inside";
  EXPECT_FALSE(Physics::Raycast({0, 0, 0}, {0, 0, 0}, 100));
  EXPECT_FALSE(Physics::Raycast({0, NAN, 0}, {0, 0, 1}, 100));
}

TEST_F(Raycasts, RespectMovedChangedAndRemovedCollidersAtOnce) {
  BoxCollider* box = Box({0, 0, 50}, {1, 1, 1});
  Object* carrier = World::Make("carrier");
  box->object().SetParent(carrier, Object::Keep::World);
  auto distance = [](uint32_t layers = Physics::allLayers) {
    auto hit = Physics::Raycast({0, 0, 0}, {0, 0, 1}, 100, layers);
    return hit ? hit->distance : -1;
  };
  EXPECT_NEAR(distance(), 49.5, 1e-4);
  carrier->SetPosition({0, 0, -20});
  EXPECT_NEAR(distance(), 29.5, 1e-4);
  carrier->SetLocalScale(glm::vec3(.5f));
  EXPECT_NEAR(distance(), 4.5f, .6f) << "the size is fixed when the collider is enabled";
  box->object().SetLayer(int(Layer::Wood));
  EXPECT_EQ(distance(1u << int(Layer::Ground)), -1);
  box->Enable(false);
  EXPECT_EQ(distance(), -1);
  box->Enable(true);
  EXPECT_NEAR(distance(), 4.75f, 1e-4);
  World::Destroy(carrier);
  Pass(.02);
  EXPECT_EQ(distance(), -1);
}

TEST_F(Raycasts, HitHitboxesAtTheirCurrentPosition) {
  BoxCollider* box = Box({0, 0, 10}, {1, 1, 1}, Layer::Wood, {}, true);
  box->object().Add<RigidBody>()->kinematic = true;
  auto meets = [](float x) { return Physics::Raycast({x, 0, 0}, {0, 0, 1}, 100).has_value(); };
  for (float x : {5.f, -5.f}) {
    const float before = box->object().Position().x;
    box->object().SetPosition({x, 0, 10});
    EXPECT_FALSE(meets(before)) << x;
    EXPECT_TRUE(meets(x + .4f)) << x;
    EXPECT_FALSE(meets(x + .6f)) << x;
  }
}

TEST_F(Raycasts, HitRotatedAndScaledShapes) {
  auto* ball = Make<SphereCollider>("ball", {0, 0, 0}, [](SphereCollider& s) {
    s.radius = .7f;
    s.centre = {-.5f, 0, 0};
    s.object().SetLocalScale(glm::vec3(2));
    s.object().SetLocalAngles({0, 90, 0});
  });
  auto hit = Physics::Raycast({0, 10, 1}, {0, -1, 0}, 20);  // it is turned right, so its left side is in front
  ASSERT_TRUE(hit);
  EXPECT_NEAR(hit->point.y, 1.4f, 1e-3);
  ball->Enable(false);
  Make<CapsuleCollider>("limb", {0, 0, 0}, [](CapsuleCollider& c) {
    c.radius = .4f;
    c.height = 2;
    c.along = Axis::X;
  });
  EXPECT_TRUE(Physics::Raycast({.9f, 5, 0}, {0, -1, 0}, 10));
  EXPECT_FALSE(Physics::Raycast({1.1f, 5, 0}, {0, -1, 0}, 10));
  EXPECT_FALSE(Physics::Raycast({0, 5, .5f}, {0, -1, 0}, 10));
}

TEST_F(Raycasts, HitMeshesFromOutsideOnly) {
  for (float side : {1.f, -1.f}) {
    Make<MeshCollider>("slab", {0, side, 0}, [&](MeshCollider& m) {
      m.object().Add<Slab>();
      m.object().SetLocalScale({side, 1, 1});
    });
    auto hit = Physics::Raycast({side, 5, 1}, {0, -1, 0}, 10);
    ASSERT_TRUE(hit) << side;
    EXPECT_NEAR(hit->point.y, side, 1e-4);
    EXPECT_EQ(hit->normal, glm::vec3(0, 1, 0));
    EXPECT_FALSE(Physics::Raycast({3 * side, 5, 3}, {0, -1, 0}, 10)) << "beside it";
    EXPECT_FALSE(Physics::Raycast({side, -5, 1}, {0, 1, 0}, 10)) << "from below";
  }
}
