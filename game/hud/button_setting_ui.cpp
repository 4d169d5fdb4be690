#include "game/hud/button_setting_ui.h"

COMPONENT(ButtonSettingUI, UIBase, Buttons, IconTr, scaleObj, opacityObj, hideObj, scaleSlider, opacitySlider, uiScaleCount, uiOpacityCount,
          uiBtnName, HideBtns)
