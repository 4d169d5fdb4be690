#pragma once
#include "game/common/ui/ui_base.h"

// The topmost open popup of the lobby, or null. Notices that close by themselves don't count.
UIBase* TopPopup();
