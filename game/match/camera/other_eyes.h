#pragma once
#include "game/engine.h"

struct Character;
struct Weapon;

// Shows the match as another player sees it, with a copy of their weapon in first person.
class OtherEyes {
 public:
  void Open(Character& whose, Object& eye);  // each frame
  void Close();

 private:
  void Hold(Character& whose, Object& eye);
  Ref<Character> seer;
  Ref<Weapon> his, shown;
  float pitch = 0;  // smoothed, since it is rarely received
};
