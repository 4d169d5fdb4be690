#pragma once
#include "game/match/characters/character.h"

struct Ingame;

// Sends what the game server stores about a match.
void SendResults(const Ingame& match, const Character& me);
void SendWear();  // wear of all weapons in the sets that were used
