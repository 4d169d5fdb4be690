#pragma once
#include <vector>

#include "game/engine.h"

struct Character;
struct Weapon;

const std::vector<Ref<Character>>& ActivePlayers();  // sorted by their seats in the room; valid until the next call
int SpectatorNumberOf(const Character& player);      // as spectators see it: the seat, or the seat within the team

// How a spectator sees the other players: not at all while looking through their eyes, and through walls on request.
class SpectatedPlayers {
 public:
  void Draw(const Character* firstPerson, bool throughWalls);  // each frame

 private:
  enum class Look { Usual, Unseen, ThroughWalls };
  struct Entry {
    Ref<Character> body;
    Ref<Weapon> held;  // has its own material
    Look look;
  };
  std::vector<Entry> drawn, now;  // players with a look other than Usual
};
