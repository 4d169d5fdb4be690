#pragma once

#include <string>

void PlayButtonSound();                        // the click of the lobby's buttons
void PlayLobbySound(const std::string& name);  // one of Sound/lobby
