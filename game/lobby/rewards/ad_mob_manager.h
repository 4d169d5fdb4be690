#pragma once
#include "engine/ui/widgets.h"
#include "game/common/platform/rewarded_ads.h"
#include "game/engine.h"

// The button for a rewarded ad. The next ad is always preloaded; the server grants the reward.
struct AdMobManager : Component {
  Ref<Label> state, reward;
  Ref<Object> adBG;  // covers the screen during the ad

  void Created() override;
  void Enabled() override;
  void OnBtnViewAdClicked();

 private:
  Routine CreateAndLoadRewardedAd();
  Routine CoverScreen(AsyncResult<RewardedAds::Seen> ad);
  static Routine Reward(AsyncResult<RewardedAds::Seen> ad, std::string name);
  static RoutineOf<bool> IsRewarded(int account);
  std::string rewardName;  // name of the reward in the shop
  bool isLoaded = false;
  RoutineHandle loading;
};
