#pragma once
#include "game/shop/catalogue.h"

// Whether the player has it for good. What he has for some days can still be bought, and so can more days.
bool IsOwned(const CharacterShopItem& item);
bool IsOwned(const WeaponShopItem& item);
bool IsOwned(const ItemShopItem& item);  // a package of a month, as long as it runs
bool IsOwned(const CashShopItem& item);  // a package, whose weapon he has

std::string WeaponOf(const CashShopItem& package);  // its ITEMCODE; "" for what is no package

bool CanPay(const ShopItem& item, const ShopOffer& offer);
Colour PriceColour(const ShopItem& item, const ShopOffer& offer);
