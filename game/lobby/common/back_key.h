#pragma once
#include "game/common/ui/ui_base.h"

// The topmost open popup of the lobby, or null. The spinner and notices that close by themselves don't count.
UIBase* TopPopup();
// Closes the popups that belong to the current screen, which is about to change.
void ClosePopups();
