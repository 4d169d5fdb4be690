#include "space.h"

COMPONENT(ContactLog, Component)

struct RigidBodies : SpaceTest {
  static RigidBody* Grenade(glm::vec3 at) {
    auto* ball = Make<SphereCollider>("grenade", at, [](SphereCollider& s) {
      s.object().SetLocalScale(glm::vec3(.2f));
      auto* body = s.object().Add<RigidBody>();
      body->continuous = true;
      body->bounce = .3f;
      s.object().Add<ContactLog>();
    });
    return ball->object().Get<RigidBody>();
  }
};

TEST_F(RigidBodies, DoNotPassThroughThinWallsAndRestOnTheFloor) {
  Box({0, -.5f, 0}, {100, 1, 100});
  Box({0, 5, 10}, {100, 10, .1f});
  for (float speed : {10.f, 20.f, 35.f, 58.f}) {
    RigidBody* b = Grenade({speed / 10, 2, 8});
    b->velocity = {0, 0, speed};
    Pass(3);
    EXPECT_LT(b->object().Position().z, 10) << speed;
    EXPECT_NEAR(b->object().Position().y, .1f, .02f) << speed;
    EXPECT_LT(glm::length(b->velocity), 2) << speed;
  }
}

TEST_F(RigidBodies, ReportContactsAndTriggers) {
  Box({0, -.5f, 0}, {10, 1, 10});
  Box({0, .5f, 0}, {10, 1, 10}, Layer::Sea, {}, true);
  RigidBody* b = Grenade({0, 3, 0});
  auto met = b->object().Get<ContactLog>();
  Pass(.1);
  EXPECT_EQ(met->log, "");
  Pass(2);
  EXPECT_EQ(met->log.substr(0, 20), "entered Sea touched ");
  met->log = "";
  b->object().SetPosition({0, 20, 0});
  Pass(.05);
  EXPECT_EQ(met->log, "left Sea ");
}

TEST_F(RigidBodies, ReportAnExactFloorNormal) {
  Box({0, -.5f, 0}, {10, 1, 10});
  RigidBody* b = Grenade({.123f, 1, .456f});
  b->velocity = {3, 0, 1.7f};
  Pass(1);
  EXPECT_EQ(b->object().Get<ContactLog>()->normal, glm::vec3(0, 1, 0));
}

TEST_F(RigidBodies, PassThroughCharactersAndWhatStopsOnlyThem) {
  Make<CharacterController>("person", {0, 0, 5}, [](auto&) {});
  Make<BoxCollider>("gap", {0, 0, 7}, [](BoxCollider& box) { box.walkersOnly = true; });
  RigidBody* b = Grenade({0, 0, 0});
  b->velocity = {0, 0, 20};
  Pass(.5);
  EXPECT_GT(b->object().Position().z, 9);
}

TEST_F(RigidBodies, FallAsARagdollOnceTheyAreDynamic) {
  Box({0, -.5f, 0}, {20, 1, 20});
  Object* up = nullptr;
  std::vector<RigidBody*> limbs;
  for (int i = 0; i < 4; ++i) {  // a chain of hanging limbs
    auto* c = Make<CapsuleCollider>("limb", {0, 5 - .5f * float(i), 0}, [&](CapsuleCollider& limb) {
      limb.radius = .1f;
      limb.height = .5f;
      limb.centre = {0, -.25f, 0};
      limb.trigger = true;
      limb.object().Add<RigidBody>()->kinematic = true;
      if (up) limb.object().Add<Joint>();
      if (up) limb.object().SetParent(up, Object::Keep::World);
    });
    up = &c->object();
    limbs.push_back(up->Get<RigidBody>());
  }
  Pass(.5);
  EXPECT_EQ(up->Position().y, 3.5f) << "kinematic: nothing falls";
  for (RigidBody* b : limbs) {
    b->kinematic = false;
    b->object().Get<Collider>()->trigger = false;
  }
  limbs[0]->velocity = {2, 0, 0};
  Pass(4);
  for (size_t i = 1; i < limbs.size(); ++i) {
    EXPECT_NEAR(glm::distance(limbs[i]->object().Position(), limbs[i - 1]->object().Position()), .5f, .05f) << i;
    EXPECT_LT(limbs[i]->object().Position().y, .8f);
    EXPECT_GT(limbs[i]->object().Position().y, -.05f);
  }
  for (RigidBody* b : limbs) b->kinematic = true;
  const glm::vec3 at = up->Position();
  Pass(.5);
  EXPECT_EQ(up->Position(), at) << "at rest once it is kinematic again";
}

TEST_F(RigidBodies, CanBeMovedBetweenTwoSteps) {
  RigidBody* b = Grenade({0, 50, 0});
  Pass(.1);
  b->object().SetPosition({5, 50, 0});
  World::Frame(.001);
  EXPECT_EQ(b->object().Position().x, 5);
}
