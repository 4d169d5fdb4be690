#pragma once
#include <string>

#include "game/ground/platform/later.h"

// What the game needs of whoever brings short films for which there is a reward. A real one is another class behind
// this.
struct RewardedAds {
  struct Loaded {
    std::string whyNot;  // "": there is one to be seen
  };
  struct Seen {  // and closed
    bool isEarned = false;
    std::string whyNot;  // "": it was shown
  };
  virtual Later<Loaded> Load() = 0;
  virtual Later<Seen> Show() = 0;
  static RewardedAds& Here();  // of this phone

 protected:
  ~RewardedAds() = default;
};
