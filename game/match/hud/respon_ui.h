#pragma once
#include "engine/ui/image.h"
#include "game/ground/ui/ui_base.h"

// Runs empty until the player is back in the match.
struct ResponUI : UIBase {
  Ref<engine::Image> Image;
  Ref<Object> notice;  // holds all the rest

  void Enabled() override { Run(CountDown()); }
  void Frame() override;

 private:
  Routine CountDown();
};
