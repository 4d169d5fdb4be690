#pragma once
#include "engine/ui/image.h"
#include "game/common/ui/ui_base.h"

// Counts down until the player respawns.
struct ResponUI : UIBase {
  Ref<engine::Image> Image;
  Ref<Object> notice;  // contains everything else

  void Enabled() override { Run(CountDown()); }
  void Frame() override;

 private:
  Routine CountDown();
};
