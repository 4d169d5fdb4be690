#pragma once

#include <string>

inline bool buttonsSound = false;              // of their own accord: in the lobby alone
void PlayButtonSound();                        // the click of the lobby's buttons
void PlayLobbySound(const std::string& name);  // one of Sound/lobby
