#pragma once
#include <functional>

#include "game/common/ui/ui_manager.h"

// For what the player must not miss. It appears in the lobby: at once, or when the player is back there. If a match or
// another message interrupts the player before they have closed it, it appears again afterwards. The same news isn't
// added again while it is unread.
void TellInLobby(Text title, Text text, const std::string& sound = "");  // a message, which replaces the open one
void ShowInLobby(const ScreenName& popup, const std::string& subject, std::function<void()> open);  // one at a time

// Shows a line for some seconds, wherever the player is. If the scene changes meanwhile, it appears again in the next.
void Announce(const std::string& text);
