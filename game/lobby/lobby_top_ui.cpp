#include "game/lobby/lobby_top_ui.h"

COMPONENT(LobbyTopUI, UIBase)
