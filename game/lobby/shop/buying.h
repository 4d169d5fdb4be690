#pragma once
#include "engine/core/event.h"
#include "game/lobby/shop/catalogue.h"
#include "messages/records.h"

// Asks for one of a thing's offers. What comes of it is told in shop_handlers.cpp.
void Buy(const WeaponShopItem& weapon, int offer);
void Buy(const CharacterShopItem& item, int offer);
void Buy(const ItemShopItem& item, int offer);
void Buy(const CashShopItem& item, int offer);
void BuyCoins(eCashItemType kind, int offer);  // of the capsule machines or of the supply box

// News for others, when the player's record has it.
inline Event<> characterBought;                  // the last of those that he has
inline Event<const XQ_ITEM&> equipmentReceived;  // a weapon or clothes, bought or out of a box

void TellTooLittle(int title, int text, eCashItemType wanted);  // and lead to where that is sold, if the player likes
void TellTooDear(bool isCash);                                  // there is too little of that money
