#include "game/shop/popup_info.h"

#include "game/data/text_formats.h"
#include "game/data/user_info.h"
#include "game/inventory/bonuses.h"
#include "game/inventory/care.h"
#include "game/inventory/equipment.h"
#include "game/inventory/inventory_ui.h"
#include "game/messages/shop.h"
#include "game/network/ask.h"
#include "game/platform/analytics.h"
#include "game/shop/buying.h"
#include "game/shop/texts.h"
#include "game/store/iap_manager.h"

COMPONENT(Popup_Info, UIBase, parts, oneBtn, twoBtn, threeBtn, buttons, weaponInfosOn, buyInfosOn, durabilitySet,
          equipStats, defenseRow, withdrawal, ButtonRepair, ButtonSell, weaponStats, durabilityGauge, priceIcons,
          btnIcons, uiTitle, uiName, uiPrice, ui7dBtn, ui30dBtn, durabilityText, headerDefense, uiClass, uiBullet,
          uiCount, uiType, uiPeriod, uiDesc, comparedTo, uiSpeed, uiPoint, uiDefense, uiImage, turning, OnClick_Buy,
          OnClick_PeriodBuy, OnClick_Withdrawl, TouchRepair, TouchSell, TouchDecomposition)

static std::optional<CSVManager::Row> Find(CSVList table, const char* column, const std::string& key) {
  return CSVManager::Instance().Find(table, column, key);
}
// In the line that is there for it.
static void Say(Label& label, const std::string& text) {
  label.SetText(text);
  Show(label.object().Parent());
}

void Popup_Info::Begin(InfoType type, int title, const std::string& name) {
  curInfoType = type;
  goods = {};
  coin = eCashItemType::None;
  isDiscount = false;
  for (auto& part : parts) Hide(part);
  uiTitle->SetText(GetText(title));
  uiName->SetText(name);
}

// ---- what it looks like

void Popup_Info::ShowPictureOf(const char* kind, const std::string& name) {
  ShowPicture(*uiImage, GetShopImage(kind, name, true));
}
void Popup_Info::ShowWeapon(const std::string& code) {
  const auto weapon = Find(CSVList::Weapon, "ITEMCODE", code);
  if (!weapon) return;
  const std::string model = "models/weapons/" + weapon->Text("NAME");
  if (Content::Has(model, Model::endings)) {
    Hide(uiImage);
    Show(turning);
    turning->Put(AssetCache::Load<Model>(model));
  } else {
    ShowPictureOf("Weapon", weapon->Text("NAME"));
  }
  if (const std::string ammo = AmmoOf(*weapon); !ammo.empty()) Say(*uiBullet, ammo);

  const LobbyUserData& user = UserInfo::User();
  const int slot = weapon->Int("SLOT");
  const auto place = slot == 0 ? XQ_WARE::Main : slot == 1 ? XQ_WARE::Second : XQ_WARE::Melee;
  const auto set = size_t(std::max(0, user.nowViewWeaponType));
  const XQ_ITEM* inHand = set < user.xq_ware.size() ? user.xq_item.Find(user.xq_ware[set].iware[place]) : nullptr;
  const auto other =
      inHand && inHand->itemcode != code ? Find(CSVList::Weapon, "ITEMCODE", inHand->itemcode) : std::nullopt;
  const std::vector<WeaponValue> values = ValuesOf(*weapon),
                                 others = other ? ValuesOf(*other) : std::vector<WeaponValue>();
  Show(weaponInfosOn, !values.empty());
  for (size_t i = 0; i < weaponStats.size(); ++i) {
    Show(weaponStats[i], i < values.size());
    if (i < values.size()) weaponStats[i]->Set(values[i], i < others.size() ? &others[i] : nullptr);
  }
  if (!values.empty() && !others.empty()) Say(*comparedTo, other->Text("NAME"));
}
void Popup_Info::ShowCostume(const std::string& code) {
  const equipType part = PartOf(code);
  const bool onHead = part == equipType::Head, onChest = part == equipType::Chest;
  const bool protects = onHead || onChest || part == equipType::Leg || part == equipType::Foot;
  const Bonuses bonuses = Bonuses::Of({code});
  Show(equipStats);
  uiSpeed->SetText(BonusText(bonuses.speed, ""));
  uiPoint->SetText(BonusText(bonuses.points));
  Show(defenseRow, protects);
  headerDefense->SetText(GetText(onHead ? Texts::headDefense : onChest ? Texts::upperDefense : Texts::lowerDefense));
  uiDefense->SetText(BonusText(onHead ? bonuses.head : onChest ? bonuses.upperBody : bonuses.lowerBody));
}

// ---- before it is bought

void Popup_Info::ShowOffer(const ShopItem& item, bool isOwned) {
  goods = item;
  Say(*uiClass, item.itemRank > 0 ? std::to_string(item.itemRank) : GetText(Texts::allRanks));
  Show(oneBtn, isOwned);
  if (isOwned) return;
  const auto say = [&](Label& label, const ShopOffer& offer, const std::string& days) {
    label.SetText(GetMoneyToString(offer.price) + days);
    label.SetColour(PriceColour(item, offer));
  };
  const auto inDays = [](const ShopOffer& offer) { return fmt::format(" / {}D", offer.days); };
  if (item.HasChoice()) {
    Show(threeBtn);
    say(*ui7dBtn, item.offers[0], inDays(item.offers[0]));
    say(*ui30dBtn, item.offers[1], inDays(item.offers[1]));
    for (size_t i = 0; i < btnIcons.size(); ++i) Show(btnIcons[i], (i % 2 == 0) == item.isCash);
    return;
  }
  Show(twoBtn), Show(buyInfosOn);
  uiPrice->SetText(PriceText(item, item.offers[0]));
  uiPrice->SetColour(PriceColour(item, item.offers[0]));
  for (size_t i = 0; i < priceIcons.size(); ++i) Show(priceIcons[i], (i == 0) == item.isCash && item.product.empty());
  Show(withdrawal, !item.product.empty());
  if (item.isPeriod) Say(*uiPeriod, DaysText(uint32_t(item.offers[0].days)));
}
void Popup_Info::OnOpen(const WeaponShopItem& weapon) {
  Begin(InfoType::NormalWeapon, Texts::buyWeapon, weapon.itemName);
  ShowWeapon(weapon.itemCode);
  ShowOffer(weapon, IsOwned(weapon));
}
void Popup_Info::OnOpen(const CharacterShopItem& item) {
  const bool isCharacter = item.itemType == equipType::Character;
  Begin(isCharacter ? InfoType::Character : InfoType::Equipment, isCharacter ? Texts::buyCharacter : Texts::buyCostume,
        item.itemName);
  Hide(uiImage);
  Show(turning);
  turning->PutCharacter();  // who has it on
  if (isCharacter) Say(*uiDesc, GetText(item.itemInfo));
  else ShowCostume(item.itemCode);
  ShowOffer(item, IsOwned(item));
}
void Popup_Info::OnOpen(const ItemShopItem& item, bool discount) {
  Begin(InfoType::Item, item.itemType == eItemItemType::Item ? Texts::buyItem : Texts::package, item.itemName);
  isDiscount = discount;
  ShowPictureOf("Item", item.itemName);
  Say(*uiDesc, GetText(item.itemInfo));
  ShowOffer(item, IsOwned(item));
}
void Popup_Info::OnOpen(const CashShopItem& item, bool discount) {
  struct Kind {
    eCashItemType sold;
    InfoType type;
    int title;
  };
  static const std::vector<Kind> kinds = {{eCashItemType::SP, InfoType::SP, Texts::sp},
                                          {eCashItemType::CASH, InfoType::CASH, Texts::cash},
                                          {eCashItemType::Package, InfoType::Package, Texts::package},
                                          {eCashItemType::CapsuleCoin, InfoType::Coin, Texts::coins},
                                          {eCashItemType::SupplyCoin, InfoType::Coin, Texts::coins}};
  const Kind* kind = FindBy(kinds, &Kind::sold, item.itemType);
  const std::string weapon = WeaponOf(item);
  Begin(kind ? kind->type : InfoType::None, kind ? kind->title : Texts::buyItem, ShownName(item));
  coin = item.itemType;
  isDiscount = discount;
  ShowPictureOf("Item", item.itemName);
  if (!weapon.empty()) ShowWeapon(weapon);
  else if (item.itemInfo) Say(*uiDesc, GetText(item.itemInfo));
  if (!kind) return Show(oneBtn);
  ShowOffer(item, IsOwned(item));
  if (weapon.empty()) Hide(uiClass->object().Parent());  // money is for all
}
void Popup_Info::OnOpen(const SUB_CAPSULE_INFO& prize) {
  const auto row = Find(CSVList::CapsuleShopList, "CID", std::to_string(prize.cid));
  if (!row) return;
  const bool isWeapon = prize.type == 1 || prize.type == 4;
  Begin(isWeapon ? InfoType::CapsuleWeapon : InfoType::CapsuleItem, isWeapon ? Texts::weapon : Texts::item,
        row->Text("NAME"));
  Show(oneBtn);
  Say(*uiClass, GetText(Texts::allRanks));
  SayPeriod(prize.day > 0 ? prize.day : forEver);
  if (isWeapon) return ShowWeapon(row->Text("ITEMCODE"));
  ShowPictureOf("Item", row->Text("NAME"));
  if (const int info = row->Int("INFO")) Say(*uiDesc, GetText(info));
}

// ---- buying

void Popup_Info::OnClick_PeriodBuy(int offer) {
  if (waiting || size_t(offer) >= goods.offers.size()) return;
  if (!goods.product.empty()) return IAPManager::Instance()->Purchase(goods.product);
  if (!CanPay(goods, goods.offers[size_t(offer)])) return TellTooDear(goods.isCash);
  Request(goods.offers[size_t(offer)].id);
  waiting = Run(Wait());
  if (curInfoType == InfoType::Package) UIManager::GetUI<Popup_LoadingUI>(true)->SetText(Texts::packageComes);
}
void Popup_Info::Request(int offer) {
  if (isDiscount) return Send(PlatformDiscountItemBuyReq{offer});
  if (UIManager::IsOpen(eUItype::Tutorial_Manager))
    Analytics::LogEvent("af_tutorial_completion", "af_success", "False");
  switch (curInfoType) {
    case InfoType::Character:
      return Send(BuyCharacterReq{offer});
    case InfoType::NormalWeapon:
    case InfoType::Equipment:
      return goods.isCash ? Send(BuyCashItemReq{offer}) : Send(BuyArmsReq{offer});
    case InfoType::Item:
      return goods.isCash ? Send(BuyDirectUseCashItemReq{offer}) : Send(BuySpItemReq{offer});
    case InfoType::Package:
      return Send(BuyDirectUseCashItemReq{offer});
    case InfoType::Coin:
      return BuyCoins(coin, offer);
    case InfoType::SP:
      return Send(PlatformBuyDirectMoneyReq{.offer = offer});
    default:
      return;
  }
}
// Until the answer's handler closes this.
Routine Popup_Info::Wait() {
  co_await InTime([] { return false; });
}
void Popup_Info::OnClose() {
  goods = {};
  UIBase::OnClose();
}

// ---- what the player has

void Popup_Info::OnOpen(const Possession& owned) {
  const LobbyUserData& user = UserInfo::User();
  const XQ_ITEM* item = user.xq_item.Find(owned.serial);
  MyNum = owned.serial;
  Begin(InfoType::None, Texts::item, owned.Name());
  ShowPicture(*uiImage, owned.Shown());
  Show(oneBtn);
  if (owned.type == ItemType::Weapon && item) ShowOwnWeapon(*item);
  if (owned.type == ItemType::Equipitems && item) {
    uiTitle->SetText(GetText(Texts::costume));
    ShowCostume(owned.code);
    ShowState(GetText(Equipment::Wears(owned.serial) ? Texts::equipped : Texts::notEquipped), item->timeleft);
  }
  if (owned.type == ItemType::Chatacter) {
    uiTitle->SetText(GetText(Texts::character));
    ShowState(GetText(owned.serial == user.fg_usn ? Texts::equipped : Texts::notEquipped), forEver);
    if (const auto row = Find(CSVList::CharacterShopList, "CID", owned.code)) Say(*uiDesc, GetText(row->Int("INFO")));
  }
  if (owned.type == ItemType::WebItem) {
    const XQ_WEBITEM_DATA* some = user.xq_webitem.Find(uint32_t(owned.serial));
    Say(*uiCount, fmt::format("{} {}", some ? some->item_count : 0, GetText(Texts::pieces)));
    if (some) SayPeriod(some->item_timeleft);
    if (const auto row = Find(CSVList::Webitems, "CID", owned.code)) Say(*uiDesc, GetText(row->Int("INFORMATION")));
  }
}
void Popup_Info::SayPeriod(uint32_t daysLeft) {
  Say(*uiPeriod, daysLeft < forEver ? DaysText(daysLeft) : GetText(Texts::permanentItem));
}
void Popup_Info::ShowState(const std::string& state, uint32_t daysLeft) {
  Say(*uiType, state);
  SayPeriod(daysLeft);
}
void Popup_Info::ShowOwnWeapon(const XQ_ITEM& weapon) {
  const auto row = Find(CSVList::Weapon, "ITEMCODE", weapon.itemcode);
  const weaponType type = row ? TypeOf(*row) : weaponType::None;
  const bool wears = type != weaponType::MeleeWeapon && type != weaponType::ThrowingWeapon;
  const int set = Equipment::SetWith(weapon.iasn, UserInfo::User().nowViewWeaponType);
  uiTitle->SetText(GetText(Texts::weapon));
  ShowWeapon(weapon.itemcode);
  ShowState(set < 0                              ? GetText(Texts::notEquipped)
            : type == weaponType::ThrowingWeapon ? GetText(Texts::equipped)  // in all sets
                                                 : std::string("Type - ") + char('A' + set),
            weapon.timeleft);
  Hide(oneBtn), Show(buttons);
  ButtonRepair->SetInteractable(wears);
  ButtonSell->SetInteractable(Care::ResalePrice(weapon) > 0);
  Show(durabilitySet, wears);
  FillPieces(durabilityGauge, float(weapon.duration), fullDurability);
  durabilityText->SetText(fmt::format("{}%", weapon.duration * 100 / fullDurability));
}
void Popup_Info::Hand(void (InventoryUI::*to)(int)) {
  OnClose();
  if (auto inventory = UIManager::GetOpen<InventoryUI>()) (inventory.get()->*to)(MyNum);
}
void Popup_Info::TouchRepair() { Hand(&InventoryUI::OpenReapir); }
void Popup_Info::TouchSell() { Hand(&InventoryUI::OpenSell); }
void Popup_Info::TouchDecomposition() { Hand(&InventoryUI::OpenDestory); }
