#pragma once
#include "engine/core/event.h"
#include "game/lobby/shop/catalogue.h"
#include "messages/records.h"

// Requests one of an item's offers. The replies are handled in shop_handlers.cpp.
void Buy(const WeaponShopItem& weapon, int offer);
void Buy(const CharacterShopItem& item, int offer);
void Buy(const ItemShopItem& item, int offer);
void Buy(const CashShopItem& item, int offer);
void BuyCoins(eCashItemType kind, int offer);  // for the capsule machines or the supply box

// Raised after the player's record has been updated.
inline Event<> characterBought;                  // it is the last one in the player's record
inline Event<const XQ_ITEM&> equipmentReceived;  // a weapon or clothes, bought or from a box
// Shows a message and offers to open the page of the shop that sells `wanted`.
void ShowNotEnough(int title, int text, eCashItemType wanted);
void ShowNotEnoughMoney(bool isCash);  // the same for cash or SP
