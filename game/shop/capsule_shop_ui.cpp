#include "game/shop/capsule_shop_ui.h"

#include "game/shop/lobby_shop_ui.h"

COMPONENT(CapsuleShopUI, ShopTab)

void CapsuleShopUI::Init() { object().GetAbove<LobbyShopUI>()->OnClick_Tap(int(eShopType::Weapon) - 1); }
