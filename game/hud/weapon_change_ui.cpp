#include "game/hud/weapon_change_ui.h"

#include "game/world/character.h"

COMPONENT(WeaponChangeUI, Component, ButtonImage, Buttons, Select)
