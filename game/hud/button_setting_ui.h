#pragma once
#include "engine/ui/slider.h"
#include "engine/ui/widgets.h"
#include "game/ui/ui_base.h"

// Where the touch buttons of a match lie, how large they are and how clear.
struct ButtonSettingUI : UIBase {
  std::array<Ref<Object>, 17> Buttons;
  Ref<Object> IconTr, scaleObj, opacityObj, hideObj;
  Ref<Slider> scaleSlider, opacitySlider;
  Ref<Label> uiScaleCount, uiOpacityCount, uiBtnName;
  std::array<Ref<Object>, 2> HideBtns;
};
