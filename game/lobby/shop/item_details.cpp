#include "game/lobby/shop/item_details.h"

#include "game/common/data/sort_lobby_ui_item.h"
#include "game/common/data/text_formats.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/ui/ui_base.h"
#include "game/lobby/possessions/equipment.h"
#include "game/lobby/shop/texts.h"

using UserInfo::User;

namespace {

Asset<Picture> PictureOf(const char* kind, const std::string& name) { return UIBase::GetShopImage(kind, name, true); }
std::string PeriodText(uint32_t daysLeft) {
  return daysLeft < permanentDays ? DaysText(daysLeft) : GetText(Texts::permanentItem);
}
std::string DescriptionText(int text) { return text > 0 ? GetText(text) : ""; }
std::string StateText(bool isUsed) { return GetText(isUsed ? Texts::equipped : Texts::notEquipped); }

// ---- goods

std::string RankOf(const ShopItem& item) {
  return item.itemRank > 0 ? std::to_string(item.itemRank) : GetText(Texts::allRanks);
}
std::string PeriodOf(const ShopItem& item) {  // if there is a choice, its buttons show the durations
  return item.isPeriod && !item.HasChoice() ? DaysText(uint32_t(item.offers[0].days)) : "";
}
int TitleOf(eCashItemType type) {
  switch (type) {
    case eCashItemType::SP:
      return Texts::sp;
    case eCashItemType::CASH:
      return Texts::cash;
    case eCashItemType::Package:
      return Texts::package;
    case eCashItemType::CapsuleCoin:
    case eCashItemType::SupplyCoin:
      return Texts::coins;
    default:
      return Texts::buyItem;
  }
}

// ---- the player's items

ItemDetails OfWeapon(const XQ_ITEM& weapon) {
  const int set = Equipment::SetContaining(weapon.iasn, User().nowViewWeaponType);
  const bool isInAllSets = WeaponOf(weapon.itemcode).IsThrown();
  return {.title = GetText(Texts::weapon),
          .state = set < 0 || isInAllSets ? StateText(set >= 0) : Equipment::SetName(set),
          .period = PeriodText(weapon.timeleft),
          .weapon = weapon.itemcode};
}
ItemDetails OfCostume(const XQ_ITEM& costume) {
  return {.title = GetText(Texts::costume),
          .state = StateText(Equipment::Wears(costume.iasn)),
          .period = PeriodText(costume.timeleft),
          .costume = costume.itemcode};
}
ItemDetails OfCharacter(const Possession& character) {
  const int text = CSVManager::Instance().GetIntItem(CSVList::CharacterShopList, "CID", character.code, "INFO");
  return {.title = GetText(Texts::character),
          .state = StateText(character.serial == User().fg_usn),
          .period = PeriodText(permanentDays),
          .description = DescriptionText(text)};
}
ItemDetails OfItem(const XQ_WEBITEM_DATA& item) {
  const std::string code = std::to_string(item.item_code);
  const int text = CSVManager::Instance().GetIntItem(CSVList::Webitems, "CID", code, "INFORMATION");
  return {.title = GetText(Texts::item),
          .count = fmt::format("x{}", item.item_count),
          .period = PeriodText(item.item_timeleft),
          .description = DescriptionText(text)};
}

}  // namespace

ItemDetails ItemDetails::Of(const WeaponShopItem& weapon) {
  return {.title = GetText(Texts::buyWeapon),
          .name = weapon.itemName,
          .picture = PictureOf("Weapon", weapon.itemName),
          .rank = RankOf(weapon),
          .period = PeriodOf(weapon),
          .weapon = weapon.itemCode};
}
ItemDetails ItemDetails::Of(const CharacterShopItem& item) {
  const bool isCharacter = item.itemType == equipType::Character;
  return {.title = GetText(isCharacter ? Texts::buyCharacter : Texts::buyCostume),
          .name = item.itemName,
          .rank = RankOf(item),
          .period = PeriodOf(item),
          .description = DescriptionText(item.itemInfo),
          .costume = isCharacter ? "" : item.itemCode,
          .isWorn = true};
}
ItemDetails ItemDetails::Of(const ItemShopItem& item) {
  return {.title = GetText(item.itemType == eItemItemType::Item ? Texts::buyItem : Texts::package),
          .name = item.itemName,
          .picture = PictureOf("Item", item.itemName),
          .rank = RankOf(item),
          .period = PeriodOf(item),
          .description = DescriptionText(item.itemInfo)};
}
ItemDetails ItemDetails::Of(const CashShopItem& item) {
  const bool isMoney = item.itemType == eCashItemType::SP || item.itemType == eCashItemType::CASH;
  return {.title = GetText(TitleOf(item.itemType)),
          .name = item.itemName,
          .picture = PictureOf("Item", item.itemName),
          .rank = RankOf(item),
          .description = isMoney               ? GroupDigits(item.itemName)
                         : item.weapon.empty() ? DescriptionText(item.itemInfo)
                                               : "",
          .weapon = item.weapon};
}
ItemDetails ItemDetails::Of(const SUB_CAPSULE_INFO& prize) {
  const auto row = CSVManager::Instance().Find(CSVList::CapsuleShopList, "CID", std::to_string(prize.cid));
  if (!row) return {};
  const bool isWeapon = prize.IsWeapon();
  return {.title = GetText(isWeapon ? Texts::weapon : Texts::item),
          .name = row->Text("NAME"),
          .picture = PictureOf(isWeapon ? "Weapon" : "Item", row->Text("NAME")),
          .rank = GetText(Texts::allRanks),
          .period = PeriodText(prize.day > 0 ? prize.day : permanentDays),
          .description = DescriptionText(row->Int("INFO")),
          .weapon = isWeapon ? row->Text("ITEMCODE") : ""};
}
ItemDetails ItemDetails::Of(const Possession& owned) {
  const XQ_ITEM* item = User().xq_item.Find(owned.serial);
  const XQ_WEBITEM_DATA* webItem = User().xq_webitem.Find(uint32_t(owned.serial));
  ItemDetails details = owned.type == ItemType::Weapon && item       ? OfWeapon(*item)
                        : owned.type == ItemType::Equipitems && item ? OfCostume(*item)
                        : owned.type == ItemType::Chatacter          ? OfCharacter(owned)
                        : owned.type == ItemType::WebItem && webItem ? OfItem(*webItem)
                                                                     : ItemDetails{};
  details.name = owned.ShownName();
  details.picture = owned.GetPicture();
  return details;
}
