#pragma once
#include "game/ground/ui/ui_base.h"

// The popup that lies above all others in the lobby, or none. A line that goes by itself doesn't count.
UIBase* TopPopup();
