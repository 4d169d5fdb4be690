#pragma once
#include "game/engine.h"

struct Character;

// Lets players who own the item for it take the main weapon of a dead body nearby.
struct PickUpManage : Component {
  Ref<Character> found;  // the dead body whose weapon is in reach

  void Update();                                         // own character, each frame
  void Set(Character& dead, const std::string& weapon);  // received from the match server

 private:
  Ref<Character> FindDead() const;
};
