#pragma once
#include "game/world/character.h"

// Takes what the game server and the match's server say during a match.
struct Network_Ingame : Component {
  static inline Ref<Character> MyCharacter;

  void Frame() override;
};
