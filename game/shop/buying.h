#pragma once
#include "game/shop/catalogue.h"

void BuyCoins(eCashItemType kind, int offer);  // of the capsule machines or of the supply box
