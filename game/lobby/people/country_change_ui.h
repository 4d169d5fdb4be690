#pragma once
#include "game/ground/ui/option_widgets.h"
#include "game/ground/ui/ui_base.h"

// The country whose flag the others see. However this ends, the player's own card is there again.
struct Popup_Country_Change : UIBase {
  Ref<OptionButtons> Country_set;
  void OnOpen() override;
  void OnClose() override;
  void OnChangeButton();
};
