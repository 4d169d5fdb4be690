#pragma once
#include "engine/ui/widgets.h"
#include "game/common/data/singleton.h"
#include "game/common/platform/phone_window.h"
#include "game/common/platform/rewarded_ads.h"

// Ads for machines without any: a slide show of the game's own pictures, a few times a day.
struct SimulatedAds : MonoSingleTon<SimulatedAds>, RewardedAds {
  void Start(const std::string& application) override;
  AsyncResult<Loaded> Load(const std::string&) override;
  AsyncResult<Seen> Show() override;

 private:
  Routine Play(AsyncResult<Seen> seen);
};

// Runs until the countdown ends or the player closes it.
struct FilmWindow : PhoneWindow {
  std::vector<Ref<Object>> pictures;
  Ref<Label> countdown;
  bool IsOver() const { return seconds >= length; }
  void Frame() override;

 private:
  static constexpr float length = 15;
  float seconds = 0;
};
