#pragma once
#include "game/inventory/possession.h"
#include "game/messages/capsules.h"
#include "game/shop/owned.h"
#include "game/shop/turntable.h"
#include "game/shop/weapon_stat.h"
#include "game/ui/ui_manager.h"

ENUM(InfoType, int, None, DurableWeapon, NormalWeapon, Character, Equipment, Item, Coin, Package, SP, CASH,
     CapsuleWeapon, CapsuleItem)

struct InventoryUI;

// One thing, large, and what is to be known of it.
struct Popup_Info : UIBase {
  // Before it is bought. A discount is one of today's offers, whose price the server knows.
  void OnOpen(const WeaponShopItem& weapon);
  void OnOpen(const CharacterShopItem& item);  // somebody, or something to wear
  void OnOpen(const ItemShopItem& item, bool isDiscount = false);
  void OnOpen(const CashShopItem& item, bool isDiscount = false);

  void OnOpen(const SUB_CAPSULE_INFO& prize);

  // What the player has.
  void OnOpen(const Possession& owned);

  void OnClose() override;
  void OnClick_Buy() { OnClick_PeriodBuy(0); }
  void OnClick_PeriodBuy(int offer);
  void OnClick_Withdrawl() { UIManager::OpenUI(eUItype::Popup_Withdrawal); }
  void TouchRepair();
  void TouchSell();
  void TouchDecomposition();

  std::vector<Ref<Object>> parts;  // all that is not always there
  Ref<Object> oneBtn, twoBtn, threeBtn, buttons, weaponInfosOn, buyInfosOn, durabilitySet, equipStats, defenseRow,
      withdrawal;
  Ref<Button> ButtonRepair, ButtonSell;
  std::array<Ref<WeaponStat>, 5> weaponStats;
  std::array<Ref<Image>, 10> durabilityGauge;
  std::array<Ref<Object>, 2> priceIcons;  // cash, SP
  std::array<Ref<Object>, 4> btnIcons;    // for a week, for a month
  Ref<Label> uiTitle, uiName, uiPrice, ui7dBtn, ui30dBtn, durabilityText, headerDefense;
  Ref<Label> uiClass, uiBullet, uiCount, uiType, uiPeriod, uiDesc, comparedTo;  // each with its line
  Ref<Label> uiSpeed, uiPoint, uiDefense;
  Ref<Image> uiImage;
  Ref<Turntable> turning;

 private:
  void Begin(InfoType type, int title, const std::string& name);
  void ShowOffer(const ShopItem& item, bool isOwned);
  void ShowWeapon(const std::string& code);
  void ShowCostume(const std::string& code);
  void ShowOwnWeapon(const XQ_ITEM& weapon);
  void ShowState(const std::string& state, uint32_t daysLeft);
  void SayPeriod(uint32_t daysLeft);
  void ShowPictureOf(const char* kind, const std::string& name);
  void Request(int offer);
  void Hand(void (InventoryUI::*to)(int));
  Routine Wait();

  InfoType curInfoType = InfoType::None;
  ShopItem goods;  // no offers: there is nothing to buy
  eCashItemType coin = eCashItemType::None;
  bool isDiscount = false;
  int MyNum = 0;  // serial of what the player has
  Running waiting;
};
