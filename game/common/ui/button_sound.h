#pragma once

#include <string>

inline bool widgetSoundsEnabled = false;       // widgets play their click sounds; true in the lobby only
void PlayButtonSound();                        // click of the lobby's buttons
void PlayLobbySound(const std::string& name);  // a sound in Sound/lobby
