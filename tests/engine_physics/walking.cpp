#include "space.h"

struct Walking : SpaceTest {
  CharacterController* body = nullptr;
  float falling = 0;

  void Place(glm::vec3 at) {
    if (!body)
      body = Make<CharacterController>("body", at, [](CharacterController& c) {
        c.centre = {0, 1, 0};
        c.object().Add<ContactLog>();
      });
    body->object().SetPosition(at);
    falling = 0;
  }
  glm::vec3 At() const { return body->object().Position(); }
  // Moves like a player: gravity only applies in the air.
  void Walk(glm::vec3 speed, float seconds, float rate = 60) {
    for (int i = 0; i < int(seconds * rate + .5f); ++i) {
      World::Frame(1 / rate);
      falling = body->IsGrounded() && falling < 0 ? 0 : falling + Physics::gravity.y / rate;
      body->Move((speed + glm::vec3(0, falling, 0)) / rate);
    }
  }
};

TEST_F(Walking, StandsWalksAndIsStoppedByWalls) {
  Box({0, -.5f, 0}, {40, 1, 40});
  Box({0, 1, 5}, {40, 2, 1});
  Place({0, 1, 0});
  Walk({}, 1);
  EXPECT_TRUE(body->IsGrounded());
  EXPECT_NEAR(At().y, body->skinWidth, .005f);
  Walk({3, 0, 7}, 1);
  EXPECT_NEAR(At().z, 4.5f - body->radius, .05f);
  EXPECT_NEAR(At().x, 3, .1f) << "slides along the wall";
  Walk({}, .1f);
  body->object().SetPosition({0, 30, 0});
  Walk({}, .1f);
  EXPECT_FALSE(body->IsGrounded());
}

TEST_F(Walking, TakesStairsUpAndDownAtAnyFrameRate) {
  Box({0, -.5f, 0}, {40, 1, 40});
  for (int i = 0; i < 10; ++i) Box({0, .15f * float(i + 1), 3 + .3f * float(i)}, {4, .3f * float(i + 1), .3f});
  Box({0, 1.5f, 8}, {4, 3, 4.3f});
  for (float rate : {20.f, 60.f, 144.f}) {
    Place({0, .1f, 0});
    Walk({0, 0, 5}, 1.6f, rate);
    EXPECT_NEAR(At().y, 3, .05f) << rate;
    EXPECT_NEAR(At().z, 8, .5f) << rate;
    int air = 0;
    for (int i = 0; i < int(rate * 1.6f); ++i) {
      Walk({0, 0, -5}, 1 / rate, rate);
      air += !body->IsGrounded();
    }
    EXPECT_EQ(air, 0) << "should stay on the stairs at " << rate;
    EXPECT_LT(At().y, .1f) << rate;
  }
}

TEST_F(Walking, ClimbsGentleSlopesAndSlidesOffSteepOnes) {
  Box({0, -.5f, 0}, {40, 1, 40});
  Box({-5, 0, 5}, {4, 1, 8}, Layer::Ground, {-30, 0, 0});
  Box({5, 0, 5}, {4, 1, 8}, Layer::Ground, {-60, 0, 0});
  Box({12, .3f, 5}, {4, .6f, 4});
  Place({-5, .1f, 0});
  Walk({0, 0, 4}, 2);
  EXPECT_GT(At().y, 1.8f);
  EXPECT_TRUE(body->IsGrounded());
  Place({5, .1f, 0});
  Walk({0, 0, 4}, 2);
  EXPECT_LT(At().y, .5f);
  Place({5, 6, 5.5f});
  Walk({}, 3);
  EXPECT_LT(At().y, .1f) << "slid down";
  Place({12, .1f, 0});
  Walk({0, 0, 4}, 2);
  EXPECT_LT(At().z, 3) << "a block 0.6 m high is not a step";
}

TEST_F(Walking, SlidesDownCornersBetweenSteepSlopes) {
  Box({0, -.5f, 0}, {40, 1, 40});
  Box({3, 0, 0}, {1, 20, 20}, Layer::Ground, {0, 0, -10});
  Box({0, 0, 3}, {20, 20, 1}, Layer::Ground, {10, 0, 0});
  for (float rate : {20.f, 60.f, 144.f}) {
    Place({0, 4, 0});
    Walk({5, 0, 5}, 2, rate);
    EXPECT_LT(At().y, .1f) << rate;
  }
}

TEST_F(Walking, StandsWedgedBetweenSteepSlopes) {
  for (float side : {-1.f, 1.f}) Box({side, 0, 0}, {1, 4, 4}, Layer::Ground, {0, 0, side * -30});
  for (float rate : {20.f, 60.f, 144.f}) {
    Place({0, 3, 0});
    Walk({}, 2, rate);
    const float height = At().y;
    int air = 0;
    for (int i = 0; i < int(rate); ++i) {
      Walk({}, 1 / rate, rate);
      air += !body->IsGrounded();
    }
    EXPECT_EQ(air, 0) << rate;
    EXPECT_NEAR(At().y, height, .01f) << rate;
  }
}

// As after standing up against the rim of a crate. The wall leans by less than the rounding errors of normals.
TEST_F(Walking, StandsFirmlyWhileItOverlapsAWall) {
  Box({0, -.5f, 0}, {40, 1, 40});
  Box({0, 1, .5f}, {4, 2, 1}, Layer::Ground, {.002f, 0, 0});
  Place({0, .1f, -3});
  Walk({}, .2f);
  body->object().SetPosition({0, At().y, .03f - body->radius});
  for (int i = 0; i < 10; ++i) {
    Walk({}, 1 / 60.f);
    EXPECT_TRUE(body->IsGrounded()) << i;
  }
}

TEST_F(Walking, JumpsUnderACeilingAndCrouchesBelowIt) {
  Box({0, -.5f, 0}, {40, 1, 40});
  Box({0, 2.5f, 0}, {40, .4f, 3});
  Place({0, .1f, 0});
  Walk({}, .2f);
  falling = 7;
  Walk({}, .1f);
  EXPECT_LE(At().y + 2, 2.31f);
  Place({0, .1f, 5});
  Box({0, 2, 5}, {4, 1, 3}, Layer::Ground)->object().SetPosition({0, 2.1f, 10});
  body->height = 1.4f;
  body->centre.y = .7f;
  Walk({0, 0, 5}, 1);
  EXPECT_NEAR(At().z, 10, .2f) << "a crouching character fits below 1.6";
  EXPECT_NEAR(At().y, body->skinWidth, .01f);
}

TEST_F(Walking, ReportsEnteringAndLeavingLadders) {
  Box({0, -.5f, 0}, {40, 1, 40});
  Box({0, 1.5f, 4}, {2, 3, 1}, Layer::Ladder, {}, true);
  Place({0, .1f, 0});
  auto met = body->object().Get<ContactLog>();
  Walk({0, 0, 5}, .4f);
  EXPECT_EQ(met->log, "");
  Walk({0, 0, 5}, .4f);
  EXPECT_EQ(met->log, "entered Ladder ");
  body->Enable(false);
  Place({0, .1f, -9});
  body->Enable(true);
  Walk({}, .1f);
  EXPECT_EQ(met->log, "entered Ladder left Ladder ");
}

TEST_F(Walking, NeverEntersASolid) {
  Random::Seed(7);
  Box({0, -.5f, 0}, {40, 1, 40});
  for (int i = 0; i < 80; ++i)
    Box({Random::Between(-10, 10), Random::Between(0, 2), Random::Between(-10, 10)},
        {Random::Between(.3f, 3), Random::Between(.2f, 2), Random::Between(.3f, 3)}, Layer::Ground,
        {Random::Between(-40, 40), Random::Between(0, 360), Random::Between(-40, 40)});
  Place({0, 8, 0});
  Walk({}, 2);
  int inside = 0;
  for (int i = 0; i < 300; ++i) {
    const float way = Random::Between(0, 6.28f);
    if (body->IsGrounded() && i % 5 == 0) falling = 7;
    Walk(glm::vec3(std::sin(way), 0, std::cos(way)) * 7.f, .15f);
    // A ray that starts inside a solid doesn't hit it, so cast from the body's centre outwards.
    for (float y : {.45f, 1.f, 1.55f})
      for (int a = 0; a < 8; ++a) {
        const glm::vec3 out(std::sin(float(a) * .785f), 0, std::cos(float(a) * .785f));
        if (Physics::Raycast(At() + glm::vec3(0, y, 0), out, body->radius - .02f, 1u << int(Layer::Ground))) ++inside;
      }
    if (At().y < -1 || glm::length(At()) > 19) Place({0, 8, 0});
  }
  EXPECT_EQ(inside, 0);
}

TEST_F(Walking, StaysOnTheGroundWhereARampEnds) {
  Box({0, -.5f, 0}, {40, 1, 40});
  Box({0, 1.435f, -.273f}, {1.76f, .2f, 5}, Layer::Ground, {-36.87f, 0, 0});
  Box({0, 2.5f, 4}, {4, 1, 4});
  Box({0, 3.5f, 5}, {4, 1, .3f});
  for (float rate : {20.f, 30.f, 60.f, 144.f})
    for (float speed : {2.f, 4.8f, 5.4f, 7.f, 8.f})
      for (float aside : {0.f, .5f, -1.f}) {
        Place({-aside * .8f, .1f, -4});
        float highest = 0;
        for (int i = 0; i < int(rate * 3); ++i) {
          Walk({aside, 0, speed}, 1 / rate, rate);
          highest = std::max(highest, At().y);
        }
        EXPECT_LT(highest, 3.2f) << speed << " at " << rate;
      }
}
