#pragma once
#include "engine/ui/slider.h"
#include "engine/ui/widgets.h"
#include "game/ui/ui_base.h"

// The health of the player's own body.
struct HPUI : Component {
  Ref<Label> Hp;
  Ref<Slider> hpBar;
  Ref<Image> hpColor;
};

// Red edges for a moment: somebody has hit the player.
struct AttackedUI : UIBase {
  Ref<Object> bg1, bg2;
};
