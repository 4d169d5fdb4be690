#include "game/hud/result_ui.h"

COMPONENT(ResultUI, UIBase, titleObj, teamBG, indiBG, scoreItems, itemPos, rankIcon, uiPoint, uiSP, uiCash)
