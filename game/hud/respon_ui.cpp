#include "game/hud/respon_ui.h"

COMPONENT(ResponUI, UIBase, Image)
