#pragma once
#include "game/match/bodies/character.h"

struct Ingame;

// What the game server is to keep of a match.
void SendResults(const Ingame& match, const Character& me);
void SendWear();  // of the weapons whose sets were used
