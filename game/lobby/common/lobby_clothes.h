#pragma once
#include <string>
#include <vector>

#include "engine/core/steps.h"
#include "game/engine.h"

// The player's character in the lobby; the setters are no-ops while it doesn't exist. Creating it loads many files, so
// it is split into steps.
Steps MakeLobbyBody(const std::string& character);

std::vector<std::string> GetLobbyCloth();  // item codes of the character's clothes
std::string GetLobbyWeapon();              // item code of its weapon, or empty
void SetLobbyCloth(const std::vector<std::string>& itemcodes = GetLobbyCloth());
void SetLobbyWeapon(const std::string& itemcode = GetLobbyWeapon());
void SetLobbyOrigin(bool isShopOff);  // takes off what was tried on; true = recreates the character
