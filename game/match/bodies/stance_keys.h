#pragma once
#include "game/ground/data/match_names.h"

struct Character;

// The keys for crouching and walking slowly: to hold or to toggle, as the player has chosen. They only send requests;
// the body follows when the server confirms.
class StanceKeys {
 public:
  void Update(const Character& body);
  void Forget() { wish = {}; }  // after a respawn

 private:
  struct Stance {
    bool sits = false, walks = false;
    bool operator==(const Stance&) const = default;
  };
  Stance wish, asked;
  double askedAt = 0;
};
