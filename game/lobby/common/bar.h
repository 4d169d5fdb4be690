#pragma once
#include "game/common/ui/ui_manager.h"

// The lobby bar's operations for screens and handlers, which don't need to include LobbyTopUI.

// Closes a lobby screen the way the back button does.
void StepBack(UIBase& screen);

// Runs a routine on the bar, which is always there: closing other screens doesn't stop it.
RoutineHandle RunInLobby(Routine routine);

// True once, if the player has chosen this screen and is waiting for it to open.
bool IsAwaited(const ScreenName& screen);
template <class T>
bool IsAwaited() {
  return IsAwaited(ScreenOf<T>());
}
