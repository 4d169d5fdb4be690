#pragma once
#include "engine/physics/rigid_body.h"
#include "game/world/person_model.h"
#include "game/world/status.h"

struct Character;
struct InGameObject;

// Tells which part of whom a collider is.
struct HitBox : Component {
  ENUM_IN(Part, int, None, Head, Body, Arm, Leg)
  Part Part_ = Part::None;
  Ref<InGameObject> Owner;

  int CalculateDamage(int damage) const { return damage; }  // what this part takes of it
  void Damage(int /*hp*/, glm::vec3 /*force*/, Character* /*shooter*/, const std::string& /*weapon*/) {}
};

// A body that can be hit.
struct InGameObject : PersonModel {
  static inline bool DeathBlock = false;  // between rounds: the living stay alive

  struct Hit {
    int hp = 0;  // the damage when the match is a training, else the health that is left
    glm::vec3 force{0};
    Character* shooter = nullptr;
    HitBox::Part part = HitBox::Part::Body;
    std::string weapon;
  };

  uint16_t Id = 0;
  bool IsMine = false;
  StatusManager Status;
  Ref<Object> RightHand, LeftHand;

  virtual void Damage(const Hit&) {}
};
