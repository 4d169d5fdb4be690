#pragma once
#include "game/engine.h"

struct Character;
struct Weapon;

// The charge that the hands make ready before they plant it: its first child.
struct ChargeInHands : Component {
  void Created() override;
  void LateFrame() override;

 private:
  float risen = 0;  // 1: before the eyes
};

// Carries the weapon before the player's eyes: it lags behind the look, sinks with the steps, jumps back with each
// shot, and makes way for a wall.
struct Hands : Component {
  Ref<Character> owner;     // none: the player's own
  bool areBusy = false;     // with something other than the weapon, which is put away
  bool haveCharge = false;  // they hold the charge

  void Hold(const Weapon&);
  void Kick(float strength);  // in degrees, as its INCLINE
  void LateFrame() override;

 private:
  void Follow(float seconds);
  float Crowded() const;           // 1: no room ahead for the weapon
  float reach = 0;                 // of its muzzle; metres from the eyes
  float lowered = 0;               // before a wall; 1: all of it
  float putAway = 0;               // 1: out of sight
  float weight = 0;                // 1: the heaviest
  float phase = 0, runShare = 0;   // of the steps; 1: all of a run
  float recoil = 0;                // of the last shots
  float dip = 0, dipSpeed = 0;     // after a landing, in metres
  glm::vec2 lastLook{0}, sway{0};  // degrees
  glm::vec3 lastPlace{0};
  float fallSpeed = 0;  // metres a second
};
