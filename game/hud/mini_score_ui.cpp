#include "game/hud/mini_score_ui.h"

COMPONENT(MiniSingleScoreUI, Component, uiCondition, uiTime, uiKillCnt, uiTopCnt)
COMPONENT(MiniTeamScoreUI, Component, uiCondition, uiTime, blueWinCount, redWinCount)
COMPONENT(MiniScoreUI, Component, SingleUI, TeamUI)
