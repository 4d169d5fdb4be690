#pragma once
#include "game/engine.h"

struct Character;
struct Inventory;
struct Sniper;
struct Weapon;

// What the player does and suffers in a fight, as events for the HUD.
struct FightEvents {
  static inline Event<int /*damage*/, const Character* /*by*/> hurt;
  static inline Event<> healthChanged;  // without a hit
  static inline Event<float /*seconds*/, float /*power*/> blinded;
  static inline Event<bool /*headshot*/> hit;
  static inline Event<const Character& /*whom*/, bool /*headshot*/> killed;

  static inline Event<const Inventory&> weaponsChanged;  // all slots, after a change of the set or a picked-up weapon
  static inline Event<const Inventory&, size_t /*slot*/> weaponTaken;  // now in the hands
  static inline Event<const Weapon&> roundsChanged;
  static inline Event<const Sniper&> zoomed;  // in or out
  static inline Event<> scopeKicked;
};
