#pragma once
#include "game/common/ui/ui_base.h"

// The topmost open popup of the lobby, or null. The spinner and notices that close by themselves don't count.
UIBase* TopPopup();
// The open popups that belong to the current screen, and close with it.
std::vector<Ref<UIBase>> ScreenPopups();
