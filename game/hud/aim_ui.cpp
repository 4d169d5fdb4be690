#include "game/hud/aim_ui.h"

COMPONENT(AimUI, Component, AimTop, AimBottom, AimLeft, AimRight, AimCenter, AimSniper, AutoAimObj, BaseTransform, AutoAimTrs)
