#pragma once
#include "engine/audio/audio.h"
#include "game/engine.h"

// A weapon on the proving ground: in a fighter's hand, or before the player's eyes. Only the one in the hand is loaded.
struct GroundGun : Component {
  std::string title;
  int kind = 1;          // what bodies do with it: WeaponType of their animation
  float interval = .1f;  // seconds from shot to shot
  bool automatic = true;
  int magazine = 30, damage = 22;
  float spread = .8f, kick = .7f;       // degrees
  float reloading = 2.2f;               // seconds
  float zoom = 1.3f;                    // of the whole view while aiming
  float scope = 0;                      // of the picture in its scope; 0: it has none
  glm::vec3 aimed{-.1f, .017f, -.03f};  // how far it comes before the eye
  Ref<Object> muzzle;
  Maybe<Object> port;    // cases fly out along its x
  Asset<Template> twin;  // for the left hand: both shoot by turns
  Ref<AudioSource> shot;
  Maybe<AudioSource> reload;

  int rounds = 0;
  void Created() override;
  void Destroyed() override;
  void Blast();  // what is seen and heard of a shot

 private:
  Ref<GroundGun> other;
  bool othersTurn = false;
};
