#pragma once
#include "game/common/ui/option_widgets.h"
#include "game/common/ui/ui_base.h"

// Selects the country whose flag others see. The player's own profile is shown again afterwards.
struct Popup_Country_Change : UIBase {
  Ref<OptionButtons> Country_set;
  void OnOpen() override;
  void OnClose() override;
  void OnChangeButton();
};
