#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/scenes/scene_type.h"
#include "game/ground/ui/ui_base.h"

// Covers a scene change with a picture and a bar.
struct LoadingUI : UIBase {
  Ref<Label> t_notice, tip;
  Ref<Image> i_progress, bg;
  std::vector<std::string> i_BgList;  // pictures, read when shown: one of them where no map is on its way
  Ref<Object> LefttopLogo;

  void OnOpen() override;
  void OnClose() override;
  void ImageSetting(eSceneType scene);
  void NoticeSetting(eSceneType scene);
};
