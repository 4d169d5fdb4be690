#pragma once
#include "game/engine.h"

struct Character;
struct Weapon;

// Sees the match as another player does, with a copy of his weapon before the eyes.
class OtherEyes {
 public:
  void Open(Character& whose, Object& eye);  // each frame
  void Close();

 private:
  void Hold(Character& whose, Object& eye);
  Ref<Character> seer;
  Ref<Weapon> his, shown;
  float pitch = 0;  // is told only now and then
};
