#pragma once
#include "engine/ui/slider.h"
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"

// The player's health. Losses drain slowly, gains appear at once.
struct HPUI : Component {
  Ref<Label> Hp;
  Ref<Slider> hpBar;
  Ref<Image> hpColor;

  void Attack(int hp, bool attackCheck);
  void Enabled() override;
  void Disabled() override;

 private:
  Routine Blink();
  Routine Drain();
  int health = 100;
  RoutineHandle draining;
};

// Red edges of the screen for half a second after a hit.
struct AttackedUI : UIBase {
  Ref<Image> bg1, bg2;

  void Flash(bool light);  // red; green for a light hit

 private:
  Routine Fade(Colour colour);
};
