#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"
#include "game/lobby/people/badges.h"

// Announces a newly won emblem or title.
struct Popup_Emblem_TItle_RewardUI : UIBase {
  Ref<Label> title_text, item_name_text, item_result_text;
  Ref<Image> Emblem_ImageObj, Title_ImageObj;
  void OnOpen(EmblemType type, int id);
};
