#pragma once
#include <vector>

#include "game/engine.h"

struct Character;
struct Weapon;

const std::vector<Ref<Character>>& WhoPlays();  // by their seats in the room; until it is asked again
int NumberOf(const Character& player);          // as who watches knows him: his seat, or that within his team

// How others' bodies are drawn for who watches them: not at all while he sees with their eyes, and through walls if he
// wants that.
class WatchedBodies {
 public:
  void Draw(const Character* within, bool throughWalls);  // each frame

 private:
  enum class Look { Usual, Unseen, ThroughWalls };
  struct One {
    Ref<Character> body;
    Ref<Weapon> held;  // has a look of its own
    Look look;
  };
  std::vector<One> drawn, now;  // those that don't look as usual
};
