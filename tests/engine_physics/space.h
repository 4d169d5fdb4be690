#pragma once
#include <gtest/gtest.h>

#include "engine/core/world.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"

using namespace engine;

ENUM(Layer, int, Default, Ground, Wood, Sea, Ladder)

// Gives each test an empty physics world, to which it adds a few solids.
struct SpaceTest : testing::Test {
  void TearDown() override {
    EXPECT_TRUE(Faults::All().empty()) << Faults::All()[0];
    World::Reset();
  }

  template <class T, class F>
  static T* Make(std::string name, glm::vec3 at, F prepare) {
    Object* o = World::Make(std::move(name));
    o->SetActive(false);
    o->SetPosition(at);
    T* collider = o->Add<T>();
    prepare(*collider);
    o->SetActive(true);
    return collider;
  }
  static BoxCollider* Box(glm::vec3 at, glm::vec3 size, Layer layer = Layer::Ground, glm::vec3 turn = {},
                          bool trigger = false) {
    return Make<BoxCollider>("box", at, [&](BoxCollider& b) {
      b.size = size;
      b.trigger = trigger;
      b.object().SetLayer(int(layer));
      b.object().SetAngles(turn);
    });
  }
  static void Pass(double seconds, double frame = 1. / 60) {
    for (double t = 0; t < seconds - 1e-9; t += frame) World::Frame(frame);
  }
};

// Logs the contacts it is notified of.
struct ContactLog : Component, CollisionListener {
  std::string log;
  glm::vec3 normal{0};
  void Touched(const Collision& t) override {
    log += "touched ";
    if (log.size() < 10) normal = t.normal;
  }
  void Entered(const Collision& t) override { log += "entered " + NameOf(Layer(t.layer)) + " "; }
  void Left(const Collision& t) override { log += "left " + NameOf(Layer(t.layer)) + " "; }
};
