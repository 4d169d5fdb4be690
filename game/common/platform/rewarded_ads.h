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
  virtual void Start(const std::string& application) = 0;         // the game's id at the provider
  virtual AsyncResult<Loaded> Load(const std::string& unit) = 0;  // the id of the kind of ad
  virtual AsyncResult<Seen> Show() = 0;
  static RewardedAds& Get();  // of this phone

 protected:
  ~RewardedAds() = default;
};
