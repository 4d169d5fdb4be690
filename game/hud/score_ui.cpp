#include "game/hud/score_ui.h"

COMPONENT(ScoreItem, Component, countryImg, rankImg, mineObj, deadObj, uiName, uiKill, uiDeath, uiAssist)
COMPONENT(ScoreUI, Component, teamBG, indiBG, scoreItems, itemPos)
