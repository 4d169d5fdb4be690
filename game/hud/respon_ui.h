#pragma once
#include "engine/ui/image.h"
#include "game/ui/ui_base.h"

// Runs empty until the player is back in the match.
struct ResponUI : UIBase {
  Ref<engine::Image> Image;

  void Enabled() override { Run(CountDown()); }

 private:
  Routine CountDown();
};
