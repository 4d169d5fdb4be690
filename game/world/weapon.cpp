#include "game/world/weapon.h"

COMPONENT(Weapon, Component, WeaponType)
