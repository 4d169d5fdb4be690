#pragma once
#include "game/common/ui/ui_manager.h"
#include "game/lobby/shop/goods_price.h"
#include "game/lobby/shop/item_details.h"
#include "game/lobby/shop/turntable.h"
#include "game/lobby/shop/weapon_care.h"
#include "game/lobby/shop/weapon_stat.h"

// Shows one item with its details.
struct Popup_Info : UIBase {
  // Goods in the shop. Discounted goods are among today's offers, whose prices the server knows.
  void OnOpen(const WeaponShopItem& weapon);
  void OnOpen(const CharacterShopItem& item);
  void OnOpen(const ItemShopItem& item, bool isDiscount = false);
  void OnOpen(const CashShopItem& item, bool isDiscount = false);

  void OnOpen(const SUB_CAPSULE_INFO& prize);

  // The player's own items.
  void OnOpen(const Possession& owned, std::function<void(WeaponCare::Action)> onAction);

  std::vector<Ref<Object>> parts;  // everything that is hidden at first
  Ref<Label> uiTitle, uiName;
  Ref<Image> uiImage;
  Ref<Turntable> turning;
  Ref<Label> uiClass, uiBullet, uiCount, uiType, uiPeriod, uiDesc, comparedTo;  // each in its own line

  // Stats of weapons and clothes.
  Ref<Object> weaponInfosOn, durabilitySet, equipStats, defenseRow;
  std::array<Ref<WeaponStat>, 5> weaponStats;
  std::array<Ref<Image>, 10> durabilityGauge;
  Ref<Label> durabilityText, uiSpeed, uiPoint, headerDefense, uiDefense;

  // What the player can do with the item: one of these is shown.
  Ref<Object> oneBtn;  // only closes
  Ref<GoodsPrice> price;
  Ref<WeaponCare> care;
  Ref<Object> withdrawal;  // note about purchases with real money

 private:
  void ShowDetails(const ItemDetails& details);
  void ShowWeapon(const std::string& code);
  void ShowDurability(int duration);
  void ShowCostume(const std::string& code);
  template <class Item>
  void ShowForSale(const Item& item, bool isDiscount = false, int waitingText = 0);
};
