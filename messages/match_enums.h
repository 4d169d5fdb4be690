#pragma once
#include <cstdint>

// Enumerations used by match messages.

#define TEAM_FLAGS REDTEAM, BLUETEAM, INDIVIDUAL
enum class eTEAMFLAG : uint8_t { TEAM_FLAGS };

#define KEY_EVENTS                                                                                                    \
  Forward, Back, Right, Left, Fire, Scope, Sit, Reload, Escape, Jump, Weapon1, Weapon2, Weapon3, Weapon4, Weapon5,    \
      Weapon6, Walk, Chatting, WeaponData, Ranking, Skill1, Skill2, Skill3, Interaction, Confirm, Cancel, TypeChange, \
      Reverse, PickUp, Joystick, None
enum class KeyEvent : int32_t { KEY_EVENTS };

// Weapon animations of characters and first-person arms.
#define ANIMATION_TYPES None, Idle, Reload, Fire, Equip, Unequip, Fire2, Idle2, Reload2, Move
enum class AnimationType : int32_t { ANIMATION_TYPES };

// How a character holds a weapon. The last two are never sent.
#define THIRD_TYPES                                                                                          \
  None, Rifle, Pistol, Knife, Grenade, Sniper, BaseballBat, DualSmg, Famas, GripRifle, Boltaction, Revolver, \
      JapFlintlock, P90, Hatchet, Katana, Ots48k, Uzi, DualPistol, PumpAction, BeltFed
enum class ThirdType : int32_t { THIRD_TYPES };

#define GRENADE_TYPES None, Bomb, Flash, Smoke
enum class GrenadeType : uint8_t { GRENADE_TYPES };
