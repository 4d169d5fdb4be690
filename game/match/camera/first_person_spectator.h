#pragma once
#include "game/engine.h"

struct Character;
struct Weapon;

// Shows the match as another player sees it, with a copy of their weapon in first person.
class FirstPersonSpectator {
 public:
  void Update(Character& target, Object& eye);  // each frame
  void Close();

 private:
  void Hold(Character& target, Object& eye);
  Ref<Character> player;
  Ref<Weapon> original, copy;
  float pitch = 0;  // smoothed, since it is rarely received
};
