#pragma once
#include "game/lobby/shop/catalogue.h"

// Whether the player has it for good. Who has it for some days can buy more of them.
bool IsOwned(const CharacterShopItem& item);
bool IsOwned(const WeaponShopItem& item);
bool IsOwned(const ItemShopItem& item);  // a package of a month, as long as it runs
bool IsOwned(const CashShopItem& item);  // a package, whose weapon he has
