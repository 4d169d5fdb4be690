#pragma once
#include "engine/ui/widgets.h"
#include "game/common/scenes/scene_type.h"
#include "game/common/ui/ui_base.h"

// The loading screen: a picture and a progress bar.
struct LoadingUI : UIBase {
  Ref<Label> t_notice, tip;
  Ref<Image> i_progress, bg;
  std::vector<std::string> i_BgList;  // for scenes other than maps; one is chosen at random when shown
  Ref<Object> LefttopLogo;

  void OnOpen() override;
  void OnClose() override;
  void ImageSetting(eSceneType scene);
  void NoticeSetting(eSceneType scene);
};
