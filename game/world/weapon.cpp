#include "game/world/weapon.h"

COMPONENT(Weapon, Pooling, WeaponType)
