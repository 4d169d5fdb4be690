#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"

// The player's progress to the next rank.
struct ExperienceUI : UIBase {
  Ref<Label> TextLevel, TextExp;
  Ref<Image> ImageExp;
  void Init();
};
