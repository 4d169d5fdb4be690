#pragma once
#include "game/common/data/language.h"

// Shows a message that the player must not miss: at once in the lobby, otherwise when they are back there. If a match
// begins before they have closed it, it appears again afterwards.
void TellInLobby(Text title, Text text, const std::string& sound = "");
