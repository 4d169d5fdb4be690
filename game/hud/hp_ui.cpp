#include "game/hud/hp_ui.h"

COMPONENT(HPUI, Component, Hp, hpBar, hpColor)
COMPONENT(AttackedUI, UIBase, bg1, bg2)
