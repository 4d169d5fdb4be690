#pragma once
#include "game/engine.h"

struct Character;

// Who has the item for it takes the main weapon of a dead body beside him.
struct PickUpManage : Component {
  Ref<Character> found;  // whose weapon lies there for him

  void Update();                                         // of the own body, each frame
  void Set(Character& dead, const std::string& weapon);  // told by the match's server

 private:
  Ref<Character> FindDead() const;
};
