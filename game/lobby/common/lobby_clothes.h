#pragma once
#include <string>
#include <vector>

#include "engine/core/steps.h"
#include "game/engine.h"

// The player's own body in the lobby, as long as it is there. Making it reads much: hence the steps.
Steps MakeLobbyBody(const std::string& character);

std::vector<std::string> GetLobbyCloth();  // what it wears,
std::string GetLobbyWeapon();              // and holds
void SetLobbyCloth(const std::vector<std::string>& itemcodes = GetLobbyCloth());
void SetLobbyWeapon(const std::string& itemcode = GetLobbyWeapon());
void SetLobbyOrigin(bool isShopOff);  // after trying things on; true: made anew
