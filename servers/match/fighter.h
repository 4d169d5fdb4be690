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
  bool HasAny(double since, Fits fits) const {
    for (size_t i = 0; i < places.size(); ++i)
      if ((i + 1 == places.size() || places[i + 1].since >= since) && fits(places[i].at)) return true;
    return false;
  }

 private:
  struct Place {
    glm::vec3 at{0};
    double since = 0;
  };
  std::deque<Place> places;
};

struct Fighter {
  static constexpr int wholeHealth = 100;

  uint16_t user = 0;
  std::function<void(const Packet&)> tell;  // none: a bot, or not here yet
  uint8_t pos = 0;
  bool client = false, loaded = false;
  bool HasLoaded() const { return loaded || !client; }
  bool watches = false;                                           // hears everything and does nothing
  bool IsThere() const { return !watches && (tell || !client); }  // else he only watches, or hasn't come yet
  bool takesPart = false;  // others see his body, since the beginning or since he has come late

  int health = wholeHealth, kills = 0, deaths = 0;
  double lives = 0;    // since then
  double revives = 0;  // when; 0: lives, or waits for the next round
  double since = 0;    // when he began to fight
  ClanRecord forClan;  // what he does for it

  std::set<std::string> arms;  // names of the weapons in his sets, and of those that he has picked up
  int32_t set = 0, slot = 0;   // of weapons, and of the one in his hands

  BotFighter::Enemy seen;  // as others know him
  Trail been;
  glm::vec3 fell{0}, begins{0};                        // where he was before, and was put
  Allowance steps{12, 15}, shots{2, 1}, bursts{1, 4};  // metres, seconds of shooting, grenades
  Allowance poison{20, 20};                            // times that it hurts him, of two clouds
  struct Bomb {
    glm::vec3 from{0};
    float reach = 0;    // metres that it gets before it bursts, at most
    double thrown = 0;  // when
  };
  std::vector<Bomb> bombs;  // that haven't burst yet
  int thrown = 0;           // in this life
  std::unique_ptr<BotFighter> bot;

  News moved, stance;  // where he was told to be, and whether he crouches
  double movedAt = 0;
  int newcomer = 0;       // how often he is still told how it stands
  double isNewUntil = 0;  // the captain tells him, too
};

}  // namespace servers
