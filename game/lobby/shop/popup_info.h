#pragma once
#include "game/ground/ui/ui_manager.h"
#include "game/lobby/shop/facts.h"
#include "game/lobby/shop/turntable.h"
#include "game/lobby/shop/weapon_stat.h"

// One thing, large, and what is to be known of it.
struct Popup_Info : UIBase {
  // Before it is bought. A discount is one of today's offers, whose price the server knows.
  void OnOpen(const WeaponShopItem& weapon);
  void OnOpen(const CharacterShopItem& item);
  void OnOpen(const ItemShopItem& item, bool isDiscount = false);
  void OnOpen(const CashShopItem& item, bool isDiscount = false);

  void OnOpen(const SUB_CAPSULE_INFO& prize);

  // What the player has. Whoever shows it takes care of a weapon when he asks for that.
  enum class Wish { Repair, Sell, Dismantle };
  void OnOpen(const Possession& owned, std::function<void(Wish)> carer);

  void OnClose() override;
  void OnClick_Buy() { OnClick_PeriodBuy(0); }
  void OnClick_PeriodBuy(int offer);
  void OnClick_Withdrawl() { UIManager::OpenUI(eUItype::Popup_Withdrawal); }
  void TouchRepair() { Ask(Wish::Repair); }
  void TouchSell() { Ask(Wish::Sell); }
  void TouchDecomposition() { Ask(Wish::Dismantle); }

  std::vector<Ref<Object>> parts;  // all that is not always there
  Ref<Label> uiTitle, uiName;
  Ref<Image> uiImage;
  Ref<Turntable> turning;
  Ref<Label> uiClass, uiBullet, uiCount, uiType, uiPeriod, uiDesc, comparedTo;  // each with its line

  // Of a weapon, and of clothes.
  Ref<Object> weaponInfosOn, equipStats, defenseRow;
  std::array<Ref<WeaponStat>, 5> weaponStats;
  Ref<Label> uiSpeed, uiPoint, headerDefense, uiDefense;

  // Its price, or the prices of a week and of a month.
  Ref<Object> oneBtn, twoBtn, threeBtn, buyInfosOn, withdrawal;
  Ref<Label> uiPrice, ui7dBtn, ui30dBtn;
  std::array<Ref<Object>, 2> priceIcons;  // cash, SP
  std::array<Ref<Object>, 4> btnIcons;    // for a week, for a month

  // The state of the player's weapon, and what he can do with it.
  Ref<Object> durabilitySet, buttons;
  std::array<Ref<Image>, 10> durabilityGauge;
  Ref<Label> durabilityText;
  Ref<Button> ButtonRepair, ButtonSell;

 private:
  void Tell(const Facts& facts);
  void ShowWeapon(const std::string& code);
  void ShowCostume(const std::string& code);
  void ShowCare(const XQ_ITEM& weapon);
  template <class Item>
  void ForSale(const Item& item, bool isDiscount = false);
  void ShowPrices();
  void Ask(Wish wish);
  Routine Wait();

  ShopItem goods;                    // no offers: there is nothing to buy
  std::function<void(int)> request;  // asks the server for one of them
  int waitingText = 0;               // what the player reads meanwhile
  std::function<void(Wish)> carer;
  Running waiting;
};
