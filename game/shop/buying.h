#pragma once
#include "game/shop/catalogue.h"

void TellTooLittle(int title, int text, eCashItemType wanted);  // and lead to where that is sold, if the player likes
void TellTooDear(bool isCash);                                  // there is too little of that money
void BuyCoins(eCashItemType kind, int offer);                   // of the capsule machines or of the supply box
