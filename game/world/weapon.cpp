#include "game/world/weapon.h"

COMPONENT(Weapon, PersonModel, WeaponType)
COMPONENT(GunDual, Weapon, Left)

void GunDual::SetEnable(Ref<Object> leftHand) {
  if (!Left) return;
  Left->SetParent(leftHand.get());
  Left->SetLocalPosition({.02f, -.115f, .035f});
  Left->SetLocalAngles({90, 0, 0});
}
