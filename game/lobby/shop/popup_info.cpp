#include "game/lobby/shop/popup_info.h"

#include "game/ground/data/tutorial.h"
#include "game/ground/network/ask.h"
#include "game/ground/platform/analytics.h"
#include "game/ground/scenes/util.h"
#include "game/lobby/possessions/bonuses.h"
#include "game/lobby/possessions/equipment.h"
#include "game/lobby/shop/buying.h"
#include "game/lobby/shop/owned.h"
#include "game/lobby/shop/prices.h"
#include "game/lobby/shop/texts.h"
#include "game/lobby/store/iap_manager.h"
#include "messages/shop.h"

COMPONENT(Popup_Info, UIBase, parts, uiTitle, uiName, uiImage, turning, uiClass, uiBullet, uiCount, uiType, uiPeriod,
          uiDesc, comparedTo, weaponInfosOn, equipStats, defenseRow, weaponStats, uiSpeed, uiPoint, headerDefense,
          uiDefense, oneBtn, twoBtn, threeBtn, buyInfosOn, withdrawal, uiPrice, ui7dBtn, ui30dBtn, priceIcons, btnIcons,
          durabilitySet, buttons, durabilityGauge, durabilityText, ButtonRepair, ButtonSell, OnClick_Buy,
          OnClick_PeriodBuy, OnClick_Withdrawl, TouchRepair, TouchSell, TouchDecomposition)

// In the line that is there for it.
static void Say(Label& label, const std::string& text) {
  label.SetText(text);
  Show(label.object().Parent(), !text.empty());
}

void Popup_Info::Tell(const Facts& facts) {
  goods = {};
  for (auto& part : parts) Hide(part);
  uiTitle->SetText(facts.title);
  uiName->SetText(facts.name);
  ShowPicture(*uiImage, facts.picture);
  Say(*uiClass, facts.rank);
  Say(*uiCount, facts.count);
  Say(*uiType, facts.state);
  Say(*uiPeriod, facts.period);
  Say(*uiDesc, facts.description);
  if (!facts.weapon.empty()) ShowWeapon(facts.weapon);
  if (!facts.costume.empty()) ShowCostume(facts.costume);
  if (!facts.isWorn) return;
  Show(turning);
  turning->PutCharacter();
}
// In the round, where there is a model, and next to the one that the player has in hand.
void Popup_Info::ShowWeapon(const std::string& code) {
  const auto find = [](const std::string& weapon) {
    return CSVManager::Instance().Find(CSVList::Weapon, "ITEMCODE", weapon);
  };
  const auto weapon = find(code);
  if (!weapon) return;
  if (const std::string model = "models/weapons/" + weapon->Text("NAME"); Content::Has(model, Model::endings)) {
    Hide(uiImage);
    Show(turning);
    turning->Put(AssetCache::Load<Model>(model));
  }
  Say(*uiBullet, AmmoOf(*weapon));

  // Who buys his first weapon is led to it: then nothing is said against it.
  const XQ_ITEM* inHand = Tutorial::IsTutorial() ? nullptr : Equipment::InPlaceOf(code);
  const auto other = inHand && inHand->itemcode != code ? find(inHand->itemcode) : std::nullopt;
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

// ---- what can be bought

template <class Item>
void Popup_Info::ForSale(const Item& item, bool isDiscount) {
  Tell(Facts::Of(item));
  if (IsOwned(item)) {
    uiTitle->SetText(GetText(Texts::owned));
    return Show(oneBtn);
  }
  goods = item;
  waitingText = 0;
  request = [item, isDiscount](int offer) {
    if (isDiscount) Send(PlatformDiscountItemBuyReq{offer});
    else Buy(item, offer);
  };
  ShowPrices();
}
void Popup_Info::OnOpen(const WeaponShopItem& weapon) { ForSale(weapon); }
void Popup_Info::OnOpen(const CharacterShopItem& item) { ForSale(item); }
void Popup_Info::OnOpen(const ItemShopItem& item, bool isDiscount) { ForSale(item, isDiscount); }
void Popup_Info::OnOpen(const CashShopItem& item, bool isDiscount) {
  ForSale(item, isDiscount);
  if (item.itemType == eCashItemType::Package) waitingText = Texts::packageComes;
}
void Popup_Info::OnOpen(const SUB_CAPSULE_INFO& prize) {
  Tell(Facts::Of(prize));
  Show(oneBtn);
}
void Popup_Info::ShowPrices() {
  const auto say = [&](Label& label, const ShopOffer& offer, const std::string& text) {
    label.SetText(text);
    label.SetColour(PriceColour(goods, offer));
  };
  if (!goods.HasChoice()) {
    Show(twoBtn), Show(buyInfosOn);
    say(*uiPrice, goods.offers[0], PriceText(goods, goods.offers[0]));
    const bool isRealMoney = !goods.product.empty();
    for (size_t i = 0; i < priceIcons.size(); ++i) Show(priceIcons[i], !isRealMoney && (i == 0) == goods.isCash);
    return Show(withdrawal, isRealMoney);
  }
  Show(threeBtn);
  for (size_t i = 0; Label * label : {ui7dBtn.get(), ui30dBtn.get()}) {
    const ShopOffer& offer = goods.offers[i++];
    say(*label, offer,
        UIUtil::GetLanguageText(Texts::priceForDays, {GetMoneyToString(offer.price), std::to_string(offer.days)}));
  }
  for (size_t i = 0; i < btnIcons.size(); ++i) Show(btnIcons[i], (i % 2 == 0) == goods.isCash);
}
void Popup_Info::OnClick_PeriodBuy(int index) {
  if (waiting || size_t(index) >= goods.offers.size()) return;
  const ShopOffer& offer = goods.offers[size_t(index)];
  if (!goods.product.empty()) return IAPManager::Instance()->Purchase(goods.product);
  if (!CanPay(goods, offer)) return TellTooDear(goods.isCash);
  if (UIManager::IsOpen(eUItype::Tutorial_Manager))
    Analytics::LogEvent("af_tutorial_completion", "af_success", "False");
  request(offer.id);
  waiting = Run(Wait());
  if (waitingText) UIManager::GetUI<Popup_LoadingUI>(true)->SetText(waitingText);
}
// Until the answer's handler closes this.
Routine Popup_Info::Wait() {
  co_await InTime([] { return false; }, Texts::mayStillCome);
}
void Popup_Info::OnClose() {
  goods = {};
  UIBase::OnClose();
}

// ---- what the player has

void Popup_Info::OnOpen(const Possession& owned, std::function<void(Wish)> newCarer) {
  Tell(Facts::Of(owned));
  carer = std::move(newCarer);
  const XQ_ITEM* weapon = owned.type == ItemType::Weapon ? UserInfo::User().xq_item.Find(owned.serial) : nullptr;
  if (weapon) ShowCare(*weapon);
  else Show(oneBtn);
}
void Popup_Info::ShowCare(const XQ_ITEM& weapon) {
  const auto place = Equipment::PlaceOf(weapon.itemcode);
  const bool wears = place && Equipment::places[*place] != XQ_WARE::Melee && *place < Equipment::firstThrown;
  Show(buttons);
  ButtonRepair->SetInteractable(wears);
  ButtonSell->SetInteractable(ResalePrice(weapon) > 0);
  Show(durabilitySet, wears);
  FillPieces(durabilityGauge, float(weapon.duration), fullDurability);
  durabilityText->SetText(fmt::format("{}%", weapon.duration * 100 / fullDurability));
}
void Popup_Info::Ask(Wish wish) {
  OnClose();
  carer(wish);
}
