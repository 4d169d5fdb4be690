#include "game/world/character.h"

COMPONENT(PersonModel, Pooling)
COMPONENT(HitBox, Component, Part_, Owner)
COMPONENT(InGameObject, PersonModel)
COMPONENT(Character, InGameObject, _Gender)
