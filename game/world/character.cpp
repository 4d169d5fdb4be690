#include "game/world/character.h"

COMPONENT(Character, Component, _Gender)
