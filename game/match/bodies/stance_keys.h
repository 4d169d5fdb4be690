#pragma once
#include "game/ground/data/match_names.h"

struct Character;

// The keys for crouching and for walking slowly: held, or pressed once for on and once for off, as the player has
// chosen. They only ask; the body does it when the server says so.
class StanceKeys {
 public:
  void Update(const Character& body);
  void Forget() { wish = {}; }  // it stands again

 private:
  struct Stance {
    bool sits = false, walks = false;
    bool operator==(const Stance&) const = default;
  };
  Stance wish, asked;
  double askedAt = 0;
};
