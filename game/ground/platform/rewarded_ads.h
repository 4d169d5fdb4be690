#pragma once
#include <string>

#include "game/ground/platform/later.h"

// Interface to a provider of rewarded video ads. A real implementation derives from this.
struct RewardedAds {
  struct Loaded {
    std::string whyNot;  // "" = an ad is ready
  };
  struct Seen {  // after the ad has closed
    bool isEarned = false;
    std::string whyNot;  // "" = it was shown
  };
  virtual Later<Loaded> Load() = 0;
  virtual Later<Seen> Show() = 0;
  static RewardedAds& Here();  // of this phone

 protected:
  ~RewardedAds() = default;
};
