#pragma once
#include <string>

#include "game/common/platform/async_result.h"

// Interface to a provider of rewarded video ads. A real implementation derives from this.
struct RewardedAds {
  struct Loaded {
    std::string error;  // "" = an ad is ready
  };
  struct Seen {  // after the ad has closed
    bool isEarned = false;
    std::string error;  // "" = it was shown
  };
  virtual AsyncResult<Loaded> Load() = 0;
  virtual AsyncResult<Seen> Show() = 0;
  static RewardedAds& Get();  // of this phone

 protected:
  ~RewardedAds() = default;
};
