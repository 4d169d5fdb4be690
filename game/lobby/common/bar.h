#pragma once
#include "game/ground/ui/ui_manager.h"

// What screens and handlers ask of the lobby's bar, without knowing it.

// Closes a screen of the lobby the way the back button does.
void StepBack(UIBase& screen);

// For what goes on whichever screens are closed meanwhile: it belongs to the bar, which is always there.
Running RunInLobby(Routine story);

// The player has chosen that screen, and now there is something to show; true once.
bool IsAwaited(const ScreenName& screen);
template <class T>
bool IsAwaited() {
  return IsAwaited(ScreenOf<T>());
}
