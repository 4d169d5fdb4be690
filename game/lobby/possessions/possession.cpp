#include "game/lobby/possessions/possession.h"

#include <algorithm>

#include "game/common/data/csv_manager.h"
#include "game/common/data/text_formats.h"
#include "game/common/ui/ui_base.h"

Possession Possession::Of(const XQ_ITEM& item) {
  const bool weapon = item.itemcode.starts_with("A"), costume = item.itemcode.starts_with("B");
  return {weapon ? ItemType::Weapon : costume ? ItemType::Equipitems : ItemType::Non, item.iasn, item.itemcode};
}
Possession Possession::Of(const XQ_CHARACTER& character) {
  return {ItemType::Chatacter, character.ig_usn, std::to_string(character.army)};
}
Possession Possession::Of(const XQ_WEBITEM_DATA& item) {
  return {ItemType::WebItem, int(item.item_code), std::to_string(item.item_code)};
}

// The shop's name for it, or else the one in the table of its type.
std::string Possession::Name() const {
  const auto look = [&](CSVList table, const char* key, const char* column) {
    return TableText(table, key, code, column);
  };
  const auto either = [](std::string name, std::string otherwise) { return name.empty() ? otherwise : name; };
  switch (type) {
    case ItemType::Weapon:
      return either(look(CSVList::WeaponShopList, "ITEMCODE", "NAME"), look(CSVList::Weapon, "ITEMCODE", "NAME"));
    case ItemType::Equipitems:
      return either(look(CSVList::CharacterShopList, "ITEMCODE", "NAME"),
                    look(CSVList::Equipitems, "ITEMCODE", "NAME"));
    case ItemType::Chatacter:
      return look(CSVList::Force, "DEFINEID", "FORCENAME");
    case ItemType::WebItem:
      return either(look(CSVList::ItemShopList, "CID", "NAME"), look(CSVList::Webitems, "CID", "NAME"));
    default:
      return "";
  }
}
std::string Possession::ShownName() const { return GroupDigits(::ShownName(Name())); }

Asset<Picture> Possession::GetPicture() const {
  constexpr const char* folders[] = {"", "", "Weapon", "Equipment", "Character", "Item"};
  return UIBase::GetShopImage(folders[size_t(type)], Name(), true);
}

int ResalePrice(const XQ_ITEM& weapon) {
  if (weapon.timeleft < permanentDays) return 0;
  return std::max(
      0, CSVManager::Instance().GetIntItem(CSVList::WeaponShopList, "ITEMCODE", weapon.itemcode, "RESELL_PRICE"));
}
