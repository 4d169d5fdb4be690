#pragma once
#include "engine/physics/rigid_body.h"
#include "game/match/characters/person_model.h"
#include "game/match/characters/status.h"

struct Character;
struct InGameObject;

// Marks a collider as a body part.
struct HitBox : Component {
  ENUM_IN(Part, int, None, Head, Arm, Leg, Body)
  Part Part_ = Part::None;
  Ref<InGameObject> Owner;

  int CalculateDamage(int damage) const;  // after the factor and protection of this part
  void Damage(int hp, glm::vec3 force, Character* shooter, const std::string& weapon);

  void Created() override;
};

// A character or other target with hitboxes.
struct InGameObject : PersonModel {
  static inline bool DeathBlock = false;  // between rounds: no damage to the living

  struct Hit {
    int hp = 0;  // damage in a training match, otherwise the remaining health
    glm::vec3 force{0};
    Character* shooter = nullptr;
    HitBox::Part part = HitBox::Part::Body;
    std::string weapon;
  };

  uint16_t Id = 0;
  bool IsMine = false;
  StatusManager Status;
  Ref<Object> RightHand, LeftHand;

  void OnAwake() override;
  virtual void Damage(const Hit& hit) { Status.Damage(hit.hp); }
};
