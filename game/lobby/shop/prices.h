#pragma once
#include "game/lobby/shop/catalogue.h"

// What goods cost, as players read it.
bool CanPay(const ShopItem& item, const ShopOffer& offer);
std::string PriceText(const ShopItem& item, const ShopOffer& offer);
Colour PriceColour(const ShopItem& item, const ShopOffer& offer);
std::string ShownName(const ShopItem& item);  // which may be an amount: "5,000 SP"
