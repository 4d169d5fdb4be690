#pragma once
#include "engine/render/scene/camera.h"
#include "game/dev/ground_fighter.h"

// What the player sees: through the fighter's own eyes, with the weapon before them, or from behind.
struct GroundView : Component {
  Ref<Camera> eye;    // of the world
  Ref<Object> hands;  // one below it for each weapon, seen by a camera of their own
  Ref<Camera> near;   // that one
  Ref<Camera> scope;  // into the picture that a scope shows
  std::vector<Ref<GroundGun>> guns;

  bool outside = false, aims = false, leftHanded = false;

  void Follow(Ref<GroundFighter> fighter) { self = fighter; }
  void Shot();                         // one was fired: shows it and lets the view jump
  void Act(GroundFighter::Deed deed);  // of the hands
  float Aimed() const { return aimed; }
  float Kicked() const { return back; }
  void LateFrame() override;

 private:
  GroundGun& Gun() const { return *guns[self->weapon]; }
  void PlaceEye(float seconds);
  void PlaceHands(float seconds);
  glm::vec3 Bob() const;

  Ref<GroundFighter> self;
  float phase = 0, bobs = 0, aimed = 0, dip = 0, dipping = 0;
  float kick = 0, back = 0;      // degrees that the view jumped and will come back
  glm::vec2 looked{0}, sway{0};  // degrees
  double bolted = 0;             // after a shot through a scope the eye leaves it until then
};
