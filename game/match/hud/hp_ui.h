#pragma once
#include "engine/ui/slider.h"
#include "engine/ui/widgets.h"
#include "game/ground/ui/ui_base.h"

// The health of the player's own body. What was lost drains; what is won is there at once.
struct HPUI : Component {
  Ref<Label> Hp;
  Ref<Slider> hpBar;
  Ref<Image> hpColor;

  void Attack(int hp, bool attackCheck);
  void Disabled() override;

 private:
  Routine Blink();
  Routine Drain();
  int health = 100;
  Running draining;
};

// Red edges for half a second: somebody has hit the player.
struct AttackedUI : UIBase {
  Ref<Image> bg1, bg2;

  void Flash(bool light);  // red; green when the hit was light

 private:
  Routine Fade(Colour colour);
};
