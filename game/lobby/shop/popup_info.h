#pragma once
#include "game/ground/ui/ui_manager.h"
#include "game/lobby/shop/facts.h"
#include "game/lobby/shop/goods_price.h"
#include "game/lobby/shop/turntable.h"
#include "game/lobby/shop/weapon_care.h"
#include "game/lobby/shop/weapon_stat.h"

// One thing, large, and what is to be known of it.
struct Popup_Info : UIBase {
  // Before it is bought. A discount is one of today's offers, whose price the server knows.
  void OnOpen(const WeaponShopItem& weapon);
  void OnOpen(const CharacterShopItem& item);
  void OnOpen(const ItemShopItem& item, bool isDiscount = false);
  void OnOpen(const CashShopItem& item, bool isDiscount = false);

  void OnOpen(const SUB_CAPSULE_INFO& prize);

  // What the player has.
  void OnOpen(const Possession& owned, std::function<void(WeaponCare::Wish)> carer);

  std::vector<Ref<Object>> parts;  // all that is not always there
  Ref<Label> uiTitle, uiName;
  Ref<Image> uiImage;
  Ref<Turntable> turning;
  Ref<Label> uiClass, uiBullet, uiCount, uiType, uiPeriod, uiDesc, comparedTo;  // each with its line

  // Of a weapon, and of clothes.
  Ref<Object> weaponInfosOn, durabilitySet, equipStats, defenseRow;
  std::array<Ref<WeaponStat>, 5> weaponStats;
  std::array<Ref<Image>, 10> durabilityGauge;
  Ref<Label> durabilityText, uiSpeed, uiPoint, headerDefense, uiDefense;

  // What can be done with it: one of these.
  Ref<Object> oneBtn;  // only closes
  Ref<GoodsPrice> price;
  Ref<WeaponCare> care;
  Ref<Object> withdrawal;  // what is to be known of real money

 private:
  void Tell(const Facts& facts);
  void ShowWeapon(const std::string& code);
  void ShowDurability(int duration);
  void ShowCostume(const std::string& code);
  template <class Item>
  void ForSale(const Item& item, bool isDiscount = false, int waitingText = 0);
};
