#pragma once
#include "game/match/weapons/projectile_grenade.h"
#include "messages/match.h"
#include "messages/packet.h"

// What the player's client tells the match's server. In a training each message comes back at once as its own answer,
// inside the call that sends it.
struct InGameSend {
  static inline bool ReadyToSend = false;          // open while a round is played; bodies stand still until then
  static inline std::array<bool, 4> useType = {};  // the weapon sets that the player has used in this match

  // Only while it is open; nothing is kept for later.
  static void CharacterMove(glm::vec3 position, float yaw, glm::vec3 direction, float aimAngle);
  static void InputKey(KeyEvent key, bool exceptMine);  // those that others must see
  static void Animation(AnimationType animation, ThirdType pose);
  static void Fire(const std::vector<ShotHit>& hits, const std::string& weapon);
  static void Bomb(glm::vec3 at, const std::string& effect, const std::vector<ProjectileGrenade::Victim>& victims,
                   GrenadeType type);
  static void ThrowGrenade(glm::vec3 from, glm::vec3 velocity, const std::string& name, int damage, GrenadeType type);
  static void SendKillInfo(uint16_t killer, uint16_t dead, const std::string& weapon, bool headshot);
  static void PickUp(uint16_t dead, const std::string& weapon);
  static void MissionObject_Install(uint16_t planter, int area);
  static void MissionObject_Dismantling(uint16_t defuser);
  static void MissionObject_Explosion();

  // Always.
  static void SitWalk(bool sit, bool walk);  // unless there is no room to stand
  static void Damage(uint16_t victim, int damage, const std::string& weapon);
  static void Ladder(bool on);
  static void WeaponType(int set);

  template <class Message>
  static void Tell(const Message& message) {
    Packet packet = Pack(message, std::exchange(spare, {}));
    Tell(packet);
    spare = std::move(packet.payload);
  }

 private:
  static void Tell(const Packet& packet);
  static inline std::vector<uint8_t> spare;  // the memory of the last message, for the next one
};
