#include "game/hud/kill_log_ui.h"

COMPONENT(KillLogItem, Component, weaponImg, uiKiller, uiVictim)
COMPONENT(KillLogUI, Component, killLogItems, killLogPos, deathLogObj)
