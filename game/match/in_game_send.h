#pragma once
#include "game/messages/match_shot.h"
#include "game/world/projectile_grenade.h"

// What the player's client tells the match's server. In a training each message comes back at once as its own answer,
// inside the call that sends it.
struct InGameSend {
  static inline bool ReadyToSend = false;  // open while a round is played; bodies stand still until then

  static void CharacterMove(glm::vec3 /*position*/, float /*yaw*/, glm::vec3 /*direction*/, float /*aimAngle*/) {}
  static void InputKey(KeyEvent, bool /*exceptMine*/) {}
  static void Animation(AnimationType, ThirdType) {}
  static void Fire(const std::vector<ShotHit>&, const std::string& /*weapon*/) {}
  static void Damage(uint16_t /*victim*/, int /*damage*/, const std::string& /*weapon*/) {}
  static void SendKillInfo(uint16_t /*killer*/, uint16_t /*dead*/, const std::string& /*weapon*/, bool /*headshot*/) {}
  static void Bomb(glm::vec3 /*at*/, const std::string& /*effect*/, const std::vector<ProjectileGrenade::Victim>&, GrenadeType) {}
  static void ThrowGrenade(glm::vec3 /*from*/, glm::vec3 /*velocity*/, const std::string& /*name*/, int /*damage*/, GrenadeType) {}
  static void SitWalk(bool /*sit*/, bool /*walk*/) {}
  static void PickUp(uint16_t /*dead*/, const std::string& /*weapon*/) {}
  static void Ladder(bool) {}
  static void WeaponType(int /*set*/) {}
  static void MissionObject_Install(uint16_t /*planter*/, int /*area*/) {}
  static void MissionObject_Dismantling(uint16_t /*defuser*/) {}
  static void MissionObject_Explosion() {}
};
