#pragma once
#include "game/common/ui/ui_manager.h"
#include "game/lobby/common/shop_target.h"
#include "game/lobby/shop/capsule_shop_ui.h"
#include "game/lobby/shop/character_shop_ui.h"

// The shop, with five pages.
struct LobbyShopUI : UIBase {
  std::array<Ref<Object>, 5> Taps;  // marks the button of the open page
  std::array<Ref<ShopTab>, 5> Modules;
  Ref<Object> tapObj;  // parent of those buttons
  Ref<CapsuleShopUI> CapsuleShop;
  Ref<CharacterShopUI> CharacterShop;
  eShopType curShopType = eShopType::None;

  void OnOpen() override;
  void OnClose() override;
  bool CloseInner() override { return CapsuleShop->AnswerBackKey(); }
  void OnClick_Tap(int index);
  void GoTo(ShopTarget way);
  void Frame() override;
  void RefreshItem();  // after the player has received something
  void ShowAll();      // adds what the tutorial has hidden

 private:
  ShopTab& Tab();  // the open page
  void SetModules(int index);
  void Send_TapInfo(uint8_t code);
  std::array<int, 2> money = {};  // as last shown on the cards
};
