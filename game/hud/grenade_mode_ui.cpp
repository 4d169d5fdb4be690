#include "game/hud/grenade_mode_ui.h"

RECORD(GrenadeModeUI::GrenadeItem, mainObj, selectObj, coolTimeObj, noneObj, purchaseObj, coolTimeImg, coolTimeTxt, bulletTxt)
COMPONENT(GrenadeModeUI, Component, grenadeItem, uiPoint, infoPopup)
