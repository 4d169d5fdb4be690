#include "game/lobby/inventory/weapon_action_popups.h"

#include <fmt/format.h>

#include <numeric>

#include "game/common/data/csv_manager.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/inventory/texts.h"
#include "game/lobby/inventory/weapon_actions.h"
#include "game/lobby/possessions/possession.h"
#include "game/lobby/shop/buying.h"
#include "messages/inventory.h"
#include "messages/price_tag.h"
#include "messages/web_item.h"

COMPONENT(WeaponActionPopup, UIBase, ItemImage, Name)
COMPONENT(InventoryRepairPopup, WeaponActionPopup, CostText, CouponText, moneyIcons, TouchOK)
COMPONENT(InventorySellPopup, WeaponActionPopup, SellText, TouchOK)
COMPONENT(InventoryDestoryPopup, WeaponActionPopup, DestoryInfo, Warning, TouchOK)
COMPONENT(item_Repurchase, Component, Type, Name, moneyIcons)
COMPONENT(Popup_RepurchaseButton, UIBase, content, ScrollerItem, none, Gold, Cash)

using UserInfo::User;

const XQ_ITEM& WeaponActionPopup::Show(int serial) {
  MyIsn = serial;
  const XQ_ITEM& weapon = *User().xq_item.Find(serial);
  const Possession shown = Possession::Of(weapon);
  ShowPicture(*ItemImage, shown.GetPicture());
  Name->SetText(shown.ShownName());
  return weapon;
}

// ---- repair

void InventoryRepairPopup::OnOpen(std::vector<int> serials, bool isAllRepair) {
  worn = std::move(serials);
  AllRepair = isAllRepair;
  Show(worn[0]);
  if (worn.size() > 1) {
    ShowPicture(*ItemImage, AssetCache::Load<Picture>("Images/UI/spanner"));
    Name->SetText(fmt::format("{}: {}", GetText(Texts::weapons), worn.size()));
  }
  MyrePairCost = std::accumulate(worn.begin(), worn.end(), 0, [&](int sum, int serial) {
    const int left = std::max(User().xq_item.Find(serial)->duration, 0);
    return sum + (AllRepair ? TotalRepairPrice(left) : RepairPrice(left));
  });
  ShowOnly(moneyIcons, !AllRepair);
  CostText->SetText(GetMoneyToString(MyrePairCost) + (AllRepair ? " CP" : " SP"));
  const XQ_WEBITEM_DATA* owned = User().xq_webitem.Find(WebItem::RepairCoupon);
  const int coupons = owned ? owned->item_count : 0;
  CouponText->SetText(UIUtil::GetLanguageText(Texts::coupons, {std::to_string(coupons)}));
  CouponText->SetColour(coupons ? Colour() : Colour(.62f, .62f, .62f));
}
void InventoryRepairPopup::TouchOK() {
  if ((AllRepair ? User().cash : User().salary) >= MyrePairCost) return WeaponActions::Repair(worn, AllRepair);
  OnClose();
  using enum eCashItemType;
  ShowNotEnough(Texts::repair, AllRepair ? Texts::noCashForRepair : Texts::noSpForRepair, AllRepair ? CASH : SP);
}

// ---- sale

void InventorySellPopup::OnOpen(int serial) { SellText->SetText(GetMoneyToString(ResalePrice(Show(serial))) + " SP"); }
void InventorySellPopup::TouchOK() { WeaponActions::Sell(MyIsn); }

// ---- dismantling

void InventoryDestoryPopup::OnOpen(int serial) {
  const XQ_ITEM& weapon = Show(serial);
  const bool isEternal = weapon.timeleft >= permanentDays;
  Name->SetText(isEternal ? UIUtil::GetLanguageText(Texts::permanentName, {Name->text})
                          : fmt::format("{} ({})", Name->text, weapon.timeleft));
  const int parts = isEternal ? CoreParts(weapon.timeleft) : NormalParts(weapon.timeleft);
  DestoryInfo->SetText(UIUtil::GetLanguageText(
      Texts::youGet, {GetText(isEternal ? Texts::corePart : Texts::normalPart), std::to_string(parts)}));
  const int price = ResalePrice(weapon);
  Warning->SetText(GetText(Texts::notGivenBack) +
                   (price ? "\n" + UIUtil::GetLanguageText(Texts::saleBrings, {GetMoneyToString(price)}) : ""));
}
void InventoryDestoryPopup::TouchOK() { WeaponActions::Dismantle(MyIsn); }

// ---- prices of worn clothes

static std::vector<XQ_ITEM> WornClothes() {
  const XQ_CHARACTER* own = User().MainCharacter();
  return own ? own->character_equip_item : std::vector<XQ_ITEM>();
}
static PriceTag PriceOf(const XQ_ITEM& item) {
  const auto price = CSVManager::Instance().Find(CSVList::ItemsListInfo, "ITEMCODE", item.itemcode);
  return price ? PriceTag::Of(*price) : PriceTag();
}
void Popup_RepurchaseButton::OnOpen() {
  const std::vector<XQ_ITEM> worn = WornClothes();
  int gold = 0, cash = 0;
  rows.Fill(content->content, ScrollerItem, worn, [&](item_Repurchase& row, const XQ_ITEM& item) {
    const PriceTag tag = PriceOf(item);
    const bool isCash = tag.currency == Currency::Cash;
    (isCash ? cash : gold) += tag.price;
    row.Type->SetText(Possession::Of(item).ShownName());
    row.Name->SetText(GetMoneyToString(tag.price));
    ShowOnly(row.moneyIcons, !isCash);
  });
  Show(none, worn.empty());
  Gold->SetText(GetMoneyToString(gold));
  Cash->SetText(GetMoneyToString(cash));
}
bool Popup_RepurchaseButton::AvailableBuy() const {
  for (const XQ_ITEM& item : WornClothes()) {
    const PriceTag tag = PriceOf(item);
    const bool isCash = tag.currency == Currency::Cash;
    if (tag.price <= 0) OpenTextUI(Texts::purchase, Texts::notSoldAgain);
    else if ((isCash ? User().cash : User().salary) < tag.price) ShowNotEnoughMoney(isCash);
    else continue;
    return false;
  }
  return true;
}
