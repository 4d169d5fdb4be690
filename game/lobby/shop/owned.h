#pragma once
#include "game/lobby/shop/catalogue.h"

// Whether the player owns it permanently. An item with a limited time can be bought again.
bool IsOwned(const CharacterShopItem& item);
bool IsOwned(const WeaponShopItem& item);
bool IsOwned(const ItemShopItem& item);  // for a monthly package: while it is active
bool IsOwned(const CashShopItem& item);  // for a package: owns its weapon
