#pragma once
#include "game/common/data/match_names.h"

struct Character;

// The keys for crouching and walking slowly: to hold or to toggle, as the player has chosen. They only send requests;
// the character follows when the server confirms.
class StanceKeys {
 public:
  void Update(const Character& body);
  void Reset() { wanted = {}; }  // after a respawn

 private:
  struct Stance {
    bool sit = false, walk = false;
    bool operator==(const Stance&) const = default;
  };
  Stance wanted, requested;
  double requestedAt = 0;
};
