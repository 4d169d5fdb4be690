#pragma once
#include <functional>

#include "game/common/ui/ui_manager.h"

// For what the player must not miss. It appears in the lobby: at once, or when the player is back there. If a match or
// another message interrupts the player before they have closed it, it appears again afterwards.
// TellInLobby shows a message, which replaces the open one. While it is unread, the same message isn't added again.
void TellInLobby(Text title, Text text, const std::string& sound = "");
void ShowInLobby(const ScreenName& popup, std::function<void()> open);  // one after the other
