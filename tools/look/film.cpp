#include "film.h"

#include "engine/animation/animator.h"
#include "engine/core/world.h"
#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"
#include "engine/render/scene/effects.h"
#include "game/match/characters/equip_manager.h"

using namespace engine;

Object* CreateFilm(const Template& made, const std::string& moments, const std::string& parameters, float yaw,
                   bool falls, const std::string& weapon) {
  const std::vector<float> times = ReadNumbers(moments).value_or(std::vector<float>{0});
  Object* all = World::Make("film");
  std::vector<Object*> copies;
  for (size_t i = 0; i < times.size(); ++i) {
    copies.push_back(made.Make(all));
    copies[i]->SetPosition(glm::vec3(std::cos(yaw), 0, -std::sin(yaw)) *
                           (1.1f * (float(times.size() - 1) / 2 - float(i))));
  }
  all->Each<Equip3>([&](Equip3& body) {
    EquipManager::SetHead(body, body.object().name == "Woman" ? "SDU" : "SAS");
    if (!weapon.empty()) EquipManager::SetWeapon(body, weapon);
  });
  auto eachAnimator = [&](size_t copy, auto f) { copies[copy]->Each<Animator>(f); };
  auto set = [&](std::string_view what) {
    for (size_t i = 0; i < copies.size(); ++i) eachAnimator(i, [&](Animator& a) { a.SetAll(what); });
  };
  std::string_view during = parameters;
  set(NextPart(during, ";"));
  if (!during.empty()) {
    for (int i = 0; i < 30; ++i) World::Frame(1. / 60);
    set(during);
  }
  auto free = [&](size_t copy, bool on) {
    copies[copy]->Each<RigidBody>([&](RigidBody& b) { b.kinematic = !on; });
    copies[copy]->Each<Collider>([&](Collider& c) { c.trigger = !on; });
    eachAnimator(copy, [&](Animator& a) { a.Enable(false); });
  };
  if (falls) {
    Object* ground = World::Make("ground");
    ground->SetPosition({0, -50, 0});
    ground->SetLocalScale(glm::vec3(100));
    ground->Add<BoxCollider>();
    for (size_t i = 0; i < copies.size(); ++i) free(i, true);
  }
  for (int frame = 0; frame <= 600; ++frame) {
    bool moves = false;
    for (size_t i = 0; i < copies.size(); ++i) {
      const bool on = float(frame) / 60 < times[i];
      moves |= on;
      eachAnimator(i, [&](Animator& a) { a.speed = on ? 1 : 0; });
      if (falls && !on) free(i, false);
    }
    World::Frame(1. / 60);
    // Trails record their points only when they are read.
    all->Each<TrailRenderer>([](TrailRenderer& t) { t.Points(); });
    if (!moves) break;
  }
  return all;
}
