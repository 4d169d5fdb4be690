// Somebody in a match, as its judge knows him.
#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <set>
#include <string>

#include "servers/accounts/clan_life.h"
#include "servers/base/allowance.h"
#include "servers/match/bot_fighter.h"

namespace servers {

// Datagrams may be lost. What isn't soon followed by another one of its kind is told a few times.
struct News {
  static constexpr int mostTimes = 3;
  Packet packet;
  int timesLeft = 0;
  bool IsEmpty() const { return packet.payload.empty(); }
};

// Where somebody was lately. Others may still see him there.
class Trail {
 public:
  void Add(glm::vec3 at, double now);
  template <class Fits>
  bool HasAnySince(double moment, Fits fits) const {
    for (size_t i = 0; i < places.size(); ++i)
      if ((i + 1 == places.size() || places[i + 1].reachedAt >= moment) && fits(places[i].at)) return true;
    return false;
  }

 private:
  struct Place {
    glm::vec3 at{0};
    double reachedAt = 0;
  };
  std::deque<Place> places;
};

struct Fighter {
  static constexpr int wholeHealth = 100;

  uint16_t user = 0;
  uint8_t pos = 0;                              // his seat in the room
  std::function<void(const Packet&)> toClient;  // none: a bot, or not here yet
  bool isClient = false, clientHasLoaded = false;
  bool HasLoaded() const { return clientHasLoaded || !isClient; }
  bool isObserver = false;  // hears everything and does nothing
  bool IsThere() const { return !isObserver && (toClient || !isClient); }
  bool takesPart = false;  // others see his body, since the beginning or since he has come late

  int health = wholeHealth, kills = 0, deaths = 0;
  double joinedAt = 0, spawnedAt = 0;
  double safeUntil = 0;  // nobody hurts him who has just come back
  double revivesAt = 0;  // 0: lives, or waits for the next round
  ClanRecord clanRecord;

  std::set<std::string> weapons;  // names of those in his sets, and of those that he has picked up
  int32_t weaponSet = 0, weaponSlot = 0;
  void HoldMain() { weaponSlot = 0, lastWeapon = {}; }

  BotFighter::Enemy body;  // as bots see it
  Trail trail;
  size_t spawn = 0;  // the last, by its number on the map
  glm::vec3 spawnPlace{0}, placeBefore{0};
  std::unique_ptr<BotFighter> bot;

  // What he can have done by now, by the second.
  Allowance metres{12, 15}, secondsOfShooting{2, 1}, bursts{1, 4}, poisonings{20, 20};  // the last by two clouds
  struct Grenade {
    glm::vec3 from{0};
    float reach = 0;  // metres that it gets before it bursts, at most
    double thrownAt = 0;
  };
  std::vector<Grenade> grenades;  // that haven't burst yet
  int grenadesThrown = 0;         // in this life

  int healthTimesLeft = 0;  // that it is told again
  News lastMove, lastStance, lastWeapon;
  double movedAt = 0;
  int briefingsLeft = 0;  // a latecomer is told how it stands, more than once
  double isNewUntil = 0;  // the captain tells him, too
};

}  // namespace servers
