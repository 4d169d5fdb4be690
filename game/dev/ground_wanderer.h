#pragma once
#include "game/dev/ground_fighter.h"

// Steers a fighter about the proving ground: from place to place, looking round, and now and then at somebody over its gun.
struct GroundWanderer : Component {
  Ref<GroundFighter> self;
  float boldness = .35f;  // how often it shoots rather than walks on

  void Started() override;

 private:
  Routine Live();
  Routine WalkTo(glm::vec3 place);
  Routine LookAround();
  Routine Shoot(Ref<GroundFighter> at);
  bool TurnTo(glm::vec3 direction, float degreesASecond);
  bool Sees(glm::vec3 place) const;
  Ref<Object> SomePlace() const;
  Ref<GroundFighter> SomebodySeen() const;
};
