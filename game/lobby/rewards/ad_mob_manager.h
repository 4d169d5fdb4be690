#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// The button for a film that is rewarded. One is always made ready; the server gives what it was for.
struct AdMobManager : Component {
  Ref<Label> state, reward;
  Ref<Object> adBG;  // covers the screen meanwhile

  void Enabled() override;
  void OnBtnViewAdClicked();

 private:
  Routine CreateAndLoadRewardedAd();
  Routine View();
  RoutineOf<bool> Watch();
  RoutineOf<bool> IsPaid();
  std::string what;  // it brings, as the shop calls it
  bool isLoaded = false;
  Running loading;
};
