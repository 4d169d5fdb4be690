#pragma once
#include "engine/animation/animator.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/physics.h"
#include "engine/render/models/renderer.h"
#include "game/dev/ground_gun.h"

// One of the people on the proving ground. Walks, jumps and climbs as it is steered; who has no health left falls, lies
// for a while and stands up again.
struct GroundFighter : Component, TouchWatcher {
  enum Deed { Reloads = 2, Fires = 3, Equips = 4 };  // as animations know them, of bodies and of the player's own hands

  // How it is steered, by the player or a wanderer.
  glm::vec2 way{0};  // to the right and forwards; 1: as fast as it can
  bool crouches = false;
  float yaw = 0, pitch = 0;  // where it looks, in degrees; down is positive
  void Jump();
  bool Fire();  // false: not yet, or nothing left
  void Reload();
  void Take(size_t weapon);
  void Hurt(float damage, glm::vec3 push, Object& where);
  void Fall(glm::vec3 push);

  std::vector<Asset<Template>> weapons;
  Asset<Material> marked;  // worn for a while by who was hit: seen through walls
  Ref<Animator> body;
  Ref<Object> name;
  Ref<AudioSource> steps, pain;

  float health = 100;
  glm::vec3 velocity{0};
  float stands = 1;        // 0: crouched
  float landed = 0;        // metres a second, downwards, at the last landing
  bool quiet = false;      // its shots are shown by somebody else: the player's own view
  glm::vec3 bulletEnd{0};  // of the last one
  Ref<GroundGun> gun;
  Ref<Object> hips;
  size_t weapon = 0;

  bool IsDown() const { return down; }
  bool IsReloading() const { return Time::now < reloadedAt; }
  bool OnGround() const { return onGround; }
  glm::vec3 Eye() const;
  glm::vec3 Aim() const { return TurnOf({pitch, yaw, 0}) * glm::vec3(0, 0, 1); }

  void Created() override;
  void Frame() override;
  void LateFrame() override;
  void Entered(const Touch& touch) override;
  void Left(const Touch& touch) override;

 private:
  struct Bone {
    Ref<Object> object;
    glm::vec3 at{0};
    glm::quat turn{1, 0, 0, 0};
  };
  void Move(float seconds);
  void Land();
  void Step(float seconds);
  void Animate(float seconds);
  void Loosen(bool on);
  void DropGun();
  Routine LieAndRise();
  void Rise();
  void Act(Deed deed);
  void Mark(bool on);

  Ref<CharacterController> feet;
  Ref<Object> spine, chest, hand;
  std::vector<Bone> bones;  // how it lay when it began to rise
  int ladders = 0, waters = 0;
  bool down = false, onGround = true, isMarked = false;
  float walked = 0, legs = 0, rising = 1;
  double fireAt = 0, reloadedAt = 0, hurtAt = -100;
};
