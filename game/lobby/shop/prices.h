#pragma once
#include "game/lobby/shop/catalogue.h"

// Prices as displayed, and whether the player can pay them.
bool CanPay(const ShopItem& item, const ShopOffer& offer);
std::string PriceText(const ShopItem& item, const ShopOffer& offer);
Colour PriceColour(const ShopItem& item, const ShopOffer& offer);
std::string ShownName(const ShopItem& item);  // formats amounts: "5,000 SP"
