#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/ui_base.h"

// How far the player is on the way to the next rank.
struct ExperienceUI : UIBase {
  Ref<Label> TextLevel, TextExp;
  Ref<Image> ImageExp;
  void Init();
};
