#pragma once
#include "game/engine.h"

struct Character;
struct Weapon;

// The bomb in the player's hands while it is being planted. Its first child is the model.
struct BombInHands : Component {
  void Created() override;
  void LateFrame() override;

 private:
  float risen = 0;  // 1 = fully raised
};

// Moves the first-person weapon: it lags behind the view, bobs with the steps, kicks with each shot and avoids walls.
struct Hands : Component {
  Ref<Character> owner;  // null = the player's own character
  bool isBusy = false;   // with something other than the weapon, which is put away
  bool hasBomb = false;  // they hold the bomb

  void Hold(const Weapon&);
  void Kick(float strength);  // degrees, like INCLINE in the recoil table
  void LateFrame() override;

 private:
  void Follow(float seconds);
  float Obstruction() const;       // 1 = no room for the weapon
  float reach = 0;                 // from the eyes to the muzzle; metres
  float lowered = 0;               // in front of a wall; 1 = fully
  float putAway = 0;               // 1 = out of sight
  float weight = 0;                // 1 = the heaviest weapon
  float phase = 0, runShare = 0;   // of the steps; 1 = running at full speed
  float recoil = 0;                // from the last shots
  float dip = 0, dipSpeed = 0;     // after a landing, in metres
  glm::vec2 lastLook{0}, sway{0};  // degrees
  glm::vec3 lastPlace{0};
  float fallSpeed = 0;  // metres per second
};
