// A bot in a match. It follows the navigation graph, looks for enemies, reacts with a delay, turns to them, and fires
// in bursts of varying accuracy. Now and then it crouches or throws a grenade. It sends the match the same messages as
// a client.
#pragma once
#include <functional>
#include <glm/vec2.hpp>
#include <optional>
#include <random>

#include "messages/match.h"
#include "messages/packet.h"
#include "servers/accounts/goods.h"
#include "servers/match/navigation_graph.h"

namespace servers {

struct BotSkill {
  float hitRate = .26f;         // fraction of its shots, at close range
  float reactionSeconds = .7f;  // average delay before it turns to an enemy
};

class BotFighter {
 public:
  struct Enemy {
    uint16_t user = 0;
    glm::vec3 at{0};
    int waypoint = 0;  // the nearest one
    bool isRunning = false, isCrouching = false;
    bool isHidden = false;  // by smoke
  };
  using Tell = std::function<void(const Packet&)>;

  BotFighter(const NavigationGraph& navigation, uint16_t user, const WeaponRow* weapon, BotSkill skill, Tell tell);

  // A task that takes the bot to a place. Until it is done, the bot doesn't choose its own way.
  struct Errand {
    glm::vec3 at{0};
    float seconds = 0;  // needed at the place
    std::function<void()> done;
  };
  void Send(Errand errand);
  void Guard(glm::vec3 what);  // for a while, from a post near it
  bool IsSent() const { return bool(errand.done); }

  void UseOnlyGrenades() { hasOnlyGrenades = true; }  // for the mode in which everybody fights with grenades
  void UseNoGrenades() { carriesGrenades = false; }   // for modes without grenades

  void Spawn(glm::vec3 at);
  void SetNearby(std::vector<glm::vec3> others) { near = std::move(others); }  // positions to keep clear of
  void Update(const std::vector<Enemy>& enemies, float seconds);
  void UpdateGrenade(const std::vector<Enemy>& enemies, float seconds);  // also after its death
  void OnHit(uint16_t by) { attacker = by; }                             // makes it turn to an attacker behind it
  void SetHunting(bool yes) { isHunting = yes; }                         // only hunts enemies, and hits them more often
  glm::vec3 At() const { return at; }

 private:
  bool HasArrived() const;  // at the place of its errand
  const Enemy* Look(const std::vector<Enemy>& enemies) const;
  void Notice(const Enemy& enemy);
  void Follow(const std::vector<Enemy>& enemies);                                   // after losing sight of them
  bool IsSniper() const { return weapon && weapon->group == WeaponGroup::Sniper; }  // fires less often, but hits more
  void Fight(const Enemy& enemy);
  void Shoot(const Enemy& enemy);
  int MagazineSize() const;
  void Reload();
  void Dodge(const Enemy& enemy, bool hides);
  void Crouch(bool down);
  bool CanThrowTo(glm::vec3 place) const;
  void Throw(const Enemy& enemy);
  const char* Grenade() const { return hasOnlyGrenades ? "M67_Grenade" : "Frag Grenade"; }
  void Walk(const std::vector<Enemy>& enemies, float seconds);
  void MoveAlongPath(float seconds);
  bool IsOccupied(int place) const;
  void AvoidOthers();
  void Wait(const std::vector<Enemy>& enemies, float seconds);
  void TurnTo(glm::vec3 to, float seconds);
  template <class Fits>
  std::optional<int> RandomWaypoint(Fits fits) {
    std::optional<int> some;
    unsigned found = 0;
    for (int place = 0; place < navigation.Count(); ++place)
      if (fits(place) && random() % ++found == 0) some = place;
    return some;
  }
  float Chance() { return std::uniform_real_distribution<float>(0, 1)(random); }

  template <class Message>
  void Say(const Message& message) {
    tell(Pack(message));
  }

  const NavigationGraph& navigation;
  const uint16_t user;
  const WeaponRow* const weapon;  // may be null
  const Tell tell;
  std::minstd_rand random;
  const BotSkill skill;

  glm::vec3 at{0};
  float yaw = 0, pitch = 0;
  std::vector<int> path;
  std::vector<glm::vec3> near;  // positions of nearby characters
  Errand errand;
  glm::vec3 lookTarget{0};    // while waiting
  uint16_t noticedEnemy = 0;  // the enemy it turns to; 0 = none
  uint16_t attacker = 0;      // since the last step; 0 = nobody
  float pause = 0;            // seconds until it can act again: to react, between bursts, to reload
  int shotsLeftInBurst = 0, roundsLeft = 0;
  glm::vec2 movement{0};  // movement input: to the right, forward
  bool isCrouching = false, isHunting = false, hasOnlyGrenades = false;
  bool carriesGrenades = true;  // false in modes without grenades
  int grenades = 0;
  glm::vec3 grenadeTarget{0};  // where its grenade will land
  float fuse = 0;              // seconds; 0 = no grenade thrown
};

}  // namespace servers
