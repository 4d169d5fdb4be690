#pragma once
#include "game/ground/ui/ui_manager.h"
#include "game/lobby/common/shop_way.h"
#include "game/lobby/shop/capsule_shop_ui.h"
#include "game/lobby/shop/character_shop_ui.h"

// What the player could own, on five pages.
struct LobbyShopUI : UIBase {
  std::array<Ref<Object>, 5> Taps;  // what marks the button of the open page
  std::array<Ref<ShopTab>, 5> Modules;
  Ref<Object> tapObj;  // those buttons
  Ref<CapsuleShopUI> CapsuleShop;
  Ref<CharacterShopUI> CharacterShop;
  eShopType curShopType = eShopType::None;

  void OnOpen() override;
  void OnClose() override;
  bool CloseInner() override { return CapsuleShop->AnswerBackKey(); }
  void OnClick_Tap(int index);
  void GoTo(ShopWay way);
  void Frame() override;
  void RefreshItem();  // the player owns more than before

 private:
  ShopTab& Tab();  // the open one
  void SetModules(int index);
  void Send_TapInfo(uint8_t code);
  std::array<int, 2> money = {};  // as the cards know it
};
