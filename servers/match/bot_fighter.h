// A bot in a match. He walks the map's ways, looks for enemies, takes a moment to notice them, turns to them and shoots
// as people do: in bursts, and not always well. He ducks and throws a grenade now and then, and tells the match what he
// does as a client would.
#pragma once
#include <functional>
#include <glm/vec2.hpp>
#include <optional>
#include <random>

#include "messages/match.h"
#include "messages/packet.h"
#include "servers/accounts/goods.h"
#include "servers/match/ways.h"

namespace servers {

struct BotSkill {
  float hitRate = .26f;         // of his shots at whoever stands near
  float reactionSeconds = .7f;  // before he turns on an enemy, more or less
};

class BotFighter {
 public:
  struct Enemy {
    uint16_t user = 0;
    glm::vec3 at{0};
    int waypoint = 0;  // the nearest
    bool runs = false, ducks = false;
    bool isHidden = false;  // by smoke
  };
  using Tell = std::function<void(const Packet&)>;

  BotFighter(const Ways& ways, uint16_t user, const WeaponRow* weapon, BotSkill skill, Tell tell);

  // What he has to do somewhere, before he goes where he likes again.
  struct Errand {
    glm::vec3 at{0};
    float seconds = 0;  // it takes, once he is there
    std::function<void()> done;
  };
  void Send(Errand errand);
  void Guard(glm::vec3 what);  // for a while, from a place near it
  bool IsSent() const { return bool(errand.done); }

  void LeaveGunAtHome() { throwsOnly = true; }        // where all fight with grenades
  void LeaveGrenadesAtHome() { carriesAny = false; }  // where nobody does

  void Spawn(glm::vec3 at);
  void Meet(std::vector<glm::vec3> others) { near = std::move(others); }  // nobody walks through anybody
  void Live(const std::vector<Enemy>& enemies, float seconds);
  void FeelShot(uint16_t by) { attacker = by; }  // he turns to whoever hits him from behind
  void Hurry(bool yes) { hurries = yes; }        // he looks for enemies alone, and hits them more often
  glm::vec3 At() const { return at; }

 private:
  bool IsThere() const;  // where he has been sent
  const Enemy* Look(const std::vector<Enemy>& enemies) const;
  void Notice(const Enemy& enemy);
  void Follow(const std::vector<Enemy>& enemies);                                   // whom he no longer sees
  bool IsSniper() const { return weapon && weapon->group == WeaponGroup::Sniper; }  // fires seldom, and better
  void Fight(const Enemy& enemy);
  void Shoot(const Enemy& enemy);
  int Rounds() const;  // of a full magazine
  void Reload();
  void Dodge(const Enemy& enemy, bool hides);
  void Duck(bool down);
  bool CanThrowTo(glm::vec3 place) const;
  void Throw(const Enemy& enemy);
  const char* Grenade() const { return throwsOnly ? "M67_Grenade" : "Frag Grenade"; }
  void LetBurst(const std::vector<Enemy>& enemies, float seconds);
  void Walk(const std::vector<Enemy>& enemies, float seconds);
  void Go(float seconds);
  bool IsTaken(int place) const;
  void PassOthers();
  void Wait(const std::vector<Enemy>& enemies, float seconds);
  void TurnTo(glm::vec3 to, float seconds);
  template <class Fits>
  std::optional<int> SomePlace(Fits fits) {
    std::optional<int> some;
    unsigned found = 0;
    for (int place = 0; place < ways.Count(); ++place)
      if (fits(place) && random() % ++found == 0) some = place;
    return some;
  }
  float Chance() { return std::uniform_real_distribution<float>(0, 1)(random); }

  template <class Message>
  void Say(const Message& message) {
    tell(Pack(message));
  }

  const Ways& ways;
  const uint16_t user;
  const WeaponRow* const weapon;  // may be none
  const Tell tell;
  std::minstd_rand random;
  const BotSkill skill;

  glm::vec3 at{0};
  float yaw = 0, pitch = 0;
  std::vector<int> path;
  std::vector<glm::vec3> near;  // where others stand
  Errand errand;
  glm::vec3 watchedPlace{0};  // while he waits
  uint16_t noticedEnemy = 0;  // the enemy he turns to
  uint16_t attacker = 0;      // since his last step
  float pause = 0;            // seconds: to react, between bursts, to reload
  int burstLeft = 0, roundsLeft = 0;
  glm::vec2 pace{0};  // as a stick would be held: to his right, ahead
  bool ducks = false, hurries = false, throwsOnly = false;
  bool carriesAny = true;  // grenades
  int grenades = 0;
  glm::vec3 grenadePlace{0};  // where it will lie
  float fuse = 0;             // seconds; 0: none is on its way
};

}  // namespace servers
