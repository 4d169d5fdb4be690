#pragma once
#include "game/messages/capsules.h"
#include "game/shop/shop_tab.h"

// The capsule machines.
struct CapsuleShopUI : ShopTab {
  std::vector<CAPSULE_INFO> machines;
  void Init() override;
};
