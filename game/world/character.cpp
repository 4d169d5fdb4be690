#include "game/world/character.h"

COMPONENT(Character, Pooling, _Gender)
