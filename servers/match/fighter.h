// A participant in a match, as the match server sees it.
#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <set>
#include <string>

#include "servers/accounts/clan_data.h"
#include "servers/base/allowance.h"
#include "servers/match/bot_fighter.h"

namespace servers {

// A message that is repeated a few times, because datagrams may be lost and a new one of its kind may not follow soon.
struct RepeatedMessage {
  static constexpr int maxRepeats = 3;
  Packet packet;
  int repeatsLeft = 0;
  bool IsEmpty() const { return packet.payload.empty(); }
};

// The recent positions of a character, where other clients may still show it.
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
  static constexpr int fullHealth = 100;

  uint16_t user = 0;
  uint8_t pos = 0;                              // seat in the room
  std::function<void(const Packet&)> toClient;  // null for bots, and until the client has connected
  bool isClient = false, clientHasLoaded = false;
  bool HasLoaded() const { return clientHasLoaded || !isClient; }
  bool isObserver = false;  // a spectator, who receives everything but does nothing
  bool IsPresent() const { return !isObserver && (toClient || !isClient); }
  bool hasCharacter = false;  // has a character in the match, from its start or since joining late

  int health = fullHealth, kills = 0, deaths = 0;
  double joinedAt = 0;
  double spawnedAt = 0;       // 0 = has joined late, and not respawned since
  double protectedUntil = 0;  // can't be hurt just after respawning
  double respawnsAt = 0;      // 0 = alive, or waiting for the next round
  ClanRecord clanRecord;

  std::set<std::string> weapons;  // names of those in the player's sets and of those picked up
  int32_t weaponSet = 0, weaponSlot = 0;
  std::string pickedUp;  // weapon that replaces the main one until death; empty = none
  void SelectMainWeapon() { weaponSlot = 0, lastWeapon = {}, pickedUp = ""; }

  BotFighter::Enemy body;  // as bots see it
  Trail trail;
  size_t spawn = 0;  // the last spawn point's index on the map
  glm::vec3 spawnPlace{0}, placeBefore{0};
  std::unique_ptr<BotFighter> bot;

  // Limits on what a player can do, per second and at once. Poisonings allow for two clouds.
  Allowance metres{12, 15}, secondsOfShooting{2, 1}, bursts{1, 4}, poisonings{20, 20};
  struct Grenade {
    glm::vec3 from{0};
    float reach = 0;  // the most metres it can travel before it explodes
    double thrownAt = 0;
  };
  std::vector<Grenade> grenades;  // not exploded yet
  int grenadesThrown = 0;         // since the last respawn

  int healthRepeatsLeft = 0;  // how often it still has to be repeated
  RepeatedMessage lastMove, lastStance, lastWeapon;
  double movedAt = 0;
  int stateRepeatsLeft = 0;  // how often a late joiner is still sent the state of the match
  double isNewUntil = 0;     // until then, the captain's client may send it, too
};

}  // namespace servers
