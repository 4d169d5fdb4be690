#pragma once
#include "game/lobby/shop/catalogue.h"

// Prices as displayed, and whether the player can pay them.
bool CanPay(const ShopItem& item, const ShopOffer& offer);
std::string PriceText(const ShopItem& item, const ShopOffer& offer);
Colour PriceColour(const ShopItem& item, const ShopOffer& offer);
