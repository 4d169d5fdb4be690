#pragma once
#include "engine/ui/image.h"
#include "game/ui/ui_base.h"

// Seconds until the player is back in the match.
struct ResponUI : UIBase {
  Ref<engine::Image> Image;
};
