#pragma once
#include "engine/ui/widgets.h"
#include "game/ui/ui_base.h"

// The progress of a download while the game starts.
struct DownloadUI : UIBase {
  Ref<Image> uiDownGage;
  Ref<Label> uiTip, uiNotice, uiProgress;
  int Recv_totalCount = 0, Success_totalCount = 0;

  void OnOpen() override;
  void OnClose() override;
  void SetDownloadGage(float percent);
  void SetCountDownloadGage();  // one more of Recv_totalCount has come
  void showTip();

 private:
  Routine Tips();
};
