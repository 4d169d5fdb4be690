#include "game/hud/weapon_info_ui.h"

#include "game/world/character.h"

RECORD(WeaponInfoUI::SLOTDATA, images, names)
COMPONENT(WeaponInfoUI, Component, Weapons, BlindImg, SelectImg, WeaponImg, grenadeImgs, BulletCount, WeaponName, uiWeaponSet, weaponSetObj,
          weaponSlotPop, grenadeBG, baseObj, slotObjs, sloData)
