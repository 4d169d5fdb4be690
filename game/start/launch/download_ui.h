#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"

// Progress of a download during startup.
struct DownloadUI : UIBase {
  Ref<Image> uiDownGage;
  Ref<Label> uiTip, uiNotice, uiProgress;

  void OnOpen() override;
  void SetDownloadGage(float percent);

 private:
  Routine Tips();
};
