#include "game/hud/observer_ui.h"

COMPONENT(ObserverHpUI_Item, Component, hpBar, UserName, userNum)
COMPONENT(ObserverHpUI, Component, items, Teamback, Individualback)
COMPONENT(ObserverUI, Component, ButtonSelects, HpUI, Penetration, Show_JoyStick_UI)
