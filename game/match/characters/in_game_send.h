#pragma once
#include "game/match/weapons/projectile_grenade.h"
#include "messages/match.h"
#include "messages/packet.h"

// Messages from the player's client to the match server. In training, each message comes back as its own reply, inside
// the call that sends it.
struct InGameSend {
  static inline bool ReadyToSend = false;          // true while a round is played; characters stand still otherwise
  static inline std::array<bool, 4> useType = {};  // weapon sets that the player has used in this match

  // Dropped while ReadyToSend is false.
  static void CharacterMove(glm::vec3 position, float yaw, glm::vec3 direction, float aimAngle);
  static void InputKey(KeyEvent key, bool exceptMine);  // only keys whose effect others see
  static void Animation(AnimationType animation, ThirdType pose);
  static void Fire(const std::vector<ShotHit>& hits, const std::string& weapon);
  static void Bomb(glm::vec3 at, const std::string& effect, const std::vector<ProjectileGrenade::Victim>& victims,
                   GrenadeType type);
  static void ThrowGrenade(glm::vec3 from, glm::vec3 velocity, const std::string& name, int damage, GrenadeType type);
  // Ends the wait for the match server to relay a throw or an explosion of the player's. Returns false if it has ended
  // before; then the player has seen it already.
  static bool StopAwaitingRelay(glm::vec3 place);
  static void SendKillInfo(uint16_t killer, uint16_t dead, const std::string& weapon, bool headshot);
  static void PickUp(uint16_t dead, const std::string& weapon);
  static void MissionObject_Install(uint16_t planter, int area);
  static void MissionObject_Dismantling(uint16_t defuser);
  static void MissionObject_Explosion();

  // Sent regardless of ReadyToSend.
  static void SitWalk(bool sit, bool walk);  // no-op without room to stand
  static void Damage(uint16_t victim, int damage, const std::string& weapon);
  static void Ladder(bool on);
  static void WeaponType(int set);

  template <class Message>
  static void Send(const Message& message) {
    Packet packet = Pack(message, std::exchange(buffer, {}));
    Send(packet);
    buffer = std::move(packet.payload);
  }

 private:
  static void Send(const Packet& packet);
  static inline std::vector<uint8_t> buffer;  // of the last message, reused for the next one
};
