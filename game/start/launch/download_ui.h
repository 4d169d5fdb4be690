#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/ui_base.h"

// The progress of a download while the game starts.
struct DownloadUI : UIBase {
  Ref<Image> uiDownGage;
  Ref<Label> uiTip, uiNotice, uiProgress;

  void OnOpen() override;
  void SetDownloadGage(float percent);

 private:
  Routine Tips();
};
