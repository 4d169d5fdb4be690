#pragma once
#include <vector>

#include "game/engine.h"

struct Character;
struct Weapon;

const std::vector<Ref<Character>>& WhoPlays();  // sorted by their seats in the room; valid until the next call
int NumberOf(const Character& player);          // as spectators see it: the seat, or the seat within the team

// How a spectator sees the other players: not at all while looking through their eyes, and through walls on request.
class WatchedBodies {
 public:
  void Draw(const Character* within, bool throughWalls);  // each frame

 private:
  enum class Look { Usual, Unseen, ThroughWalls };
  struct One {
    Ref<Character> body;
    Ref<Weapon> held;  // has its own material
    Look look;
  };
  std::vector<One> drawn, now;  // bodies with a look other than Usual
};
