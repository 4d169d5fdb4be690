#include "game/lobby/shop/popup_info.h"

#include "game/common/data/sort_lobby_ui_item.h"
#include "game/common/data/text_formats.h"
#include "game/common/data/tutorial.h"
#include "game/common/network/game_net.h"
#include "game/lobby/possessions/bonuses.h"
#include "game/lobby/possessions/equipment.h"
#include "game/lobby/shop/buying.h"
#include "game/lobby/shop/owned.h"
#include "game/lobby/shop/texts.h"
#include "messages/shop.h"

COMPONENT(Popup_Info, UIBase, parts, uiTitle, uiName, uiImage, turning, uiClass, uiBullet, uiCount, uiType, uiPeriod,
          uiDesc, comparedTo, weaponInfosOn, durabilitySet, equipStats, defenseRow, weaponStats, durabilityGauge,
          durabilityText, uiSpeed, uiPoint, headerDefense, uiDefense, oneBtn, price, care, withdrawal)

// Hides the text's line if it is empty.
static void ShowLine(Label& label, const std::string& text) {
  label.SetText(text);
  Show(label.object().Parent(), !text.empty());
}

void Popup_Info::ShowDetails(const ItemDetails& details) {
  for (auto& part : parts) Hide(part);
  uiTitle->SetText(details.title);
  uiName->SetText(GroupDigits(details.name));
  ShowPicture(*uiImage, details.picture);
  ShowLine(*uiClass, details.rank);
  ShowLine(*uiCount, details.count);
  ShowLine(*uiType, details.state);
  ShowLine(*uiPeriod, details.period);
  ShowLine(*uiDesc, details.description);
  if (!details.weapon.empty()) ShowWeapon(details.weapon);
  if (!details.costume.empty()) ShowCostume(details.costume);
  if (!details.isWorn) return;
  Show(turning);
  turning->PutCharacter();
}
// Shows the model, if there is one, and a comparison with the equipped weapon.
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
  ShowLine(*uiBullet, AmmoOf(*weapon));

  // No comparison in the tutorial, which guides new players to their first weapon.
  const XQ_ITEM* equipped = Tutorial::IsTutorial() ? nullptr : Equipment::WeaponInSameSlot(code);
  const auto other = equipped && equipped->itemcode != code ? find(equipped->itemcode) : std::nullopt;
  const std::vector<WeaponValue> values = ValuesOf(*weapon),
                                 others = other ? ValuesOf(*other) : std::vector<WeaponValue>();
  Show(weaponInfosOn, !values.empty());
  for (size_t i = 0; i < weaponStats.size(); ++i) {
    Show(weaponStats[i], i < values.size());
    if (i < values.size()) weaponStats[i]->Set(values[i], i < others.size() ? &others[i] : nullptr);
  }
  if (!values.empty() && !others.empty()) ShowLine(*comparedTo, other->Text("NAME"));
}
void Popup_Info::ShowCostume(const std::string& code) {
  const equipType part = EquipTypeOf(code);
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

void Popup_Info::ShowDurability(int duration) {
  Show(durabilitySet);
  FillPieces(durabilityGauge, float(duration), fullDurability);
  durabilityText->SetText(fmt::format("{}%", int64_t(duration) * 100 / fullDurability));
}

// ---- goods

template <class Item>
void Popup_Info::ShowForSale(const Item& item, bool isDiscount, int waitingText) {
  ShowDetails(ItemDetails::Of(item));
  if (IsOwned(item)) {
    uiTitle->SetText(GetText(Texts::owned));
    return Show(oneBtn);
  }
  Show(withdrawal, !item.product.empty());
  Show(price);
  const auto request = [item, isDiscount](int offer) {
    if (isDiscount) Send(PlatformDiscountItemBuyReq{offer});
    else Buy(item, offer);
  };
  price->Set(item, request, waitingText);
}
void Popup_Info::OnOpen(const WeaponShopItem& weapon) { ShowForSale(weapon); }
void Popup_Info::OnOpen(const CharacterShopItem& item) { ShowForSale(item); }
void Popup_Info::OnOpen(const ItemShopItem& item, bool isDiscount) { ShowForSale(item, isDiscount); }
void Popup_Info::OnOpen(const CashShopItem& item, bool isDiscount) {
  ShowForSale(item, isDiscount, item.itemType == eCashItemType::Package ? Texts::packageComes : 0);
}
void Popup_Info::OnOpen(const SUB_CAPSULE_INFO& prize) {
  ShowDetails(ItemDetails::Of(prize));
  Show(oneBtn);
}

// ---- the player's items

void Popup_Info::OnOpen(const Possession& owned, std::function<void(WeaponCare::Action)> onAction) {
  ShowDetails(ItemDetails::Of(owned));
  const XQ_ITEM* weapon = owned.type == ItemType::Weapon ? UserInfo::User().xq_item.Find(owned.serial) : nullptr;
  if (!weapon) return Show(oneBtn);
  if (WeaponOf(weapon->itemcode).IsGun()) ShowDurability(weapon->duration);
  Show(care);
  care->Set(*weapon, std::move(onAction));
}
