#pragma once
#include "game/ground/ui/ui_manager.h"
#include "game/lobby/shop/capsule_shop_ui.h"
#include "game/lobby/shop/character_shop_ui.h"
#include "game/lobby/shop/ways.h"

// What the player could own, on five pages.
struct LobbyShopUI : UIBase {
  std::array<Ref<Object>, 5> Taps;  // what marks the button of the open page
  std::array<Ref<ShopTab>, 5> Modules;
  Ref<Object> tapObj;  // those buttons
  Ref<CapsuleShopUI> CapsuleShop;
  Ref<CharacterShopUI> CharacterShop;
  eShopType curShopType = eShopType::None;
  bool gotoCoinShop = false;  // the next page of cash begins with coins

  void OnOpen() override;
  void OnClose() override;
  bool CloseInner() override { return CapsuleShop->AnswerBackKey(); }
  void OnClick_Tap(int index);
  void Frame() override;
  void RefreshItem();  // the player owns more than before

 private:
  void OpenInit();
  ShopTab& Tab();  // the open one
  void SetModules(int index);
  void Send_TapInfo(uint8_t code);
  std::array<int, 2> money = {};  // as the cards know it
};
