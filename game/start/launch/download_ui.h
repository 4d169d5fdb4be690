#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"

// Progress of a download during startup.
struct DownloadUI : UIBase {
  Ref<Image> uiDownGage;
  Ref<Label> uiTip, uiNotice, uiProgress;

  void OnOpen() override;
  void SetDownloadGage(float percent);
  int Recv_totalCount = 0;      // number of files
  void SetCountDownloadGage();  // one more of them has arrived
  void OnClose() override;

 private:
  Routine Tips();
  int Success_totalCount = 0;
};
