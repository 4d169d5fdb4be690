#include "game/lobby/shop/owned.h"

#include <algorithm>

#include "game/common/data/user_info.h"
#include "messages/possessions.h"

static bool OwnsPermanently(std::string_view code) {
  const auto& items = UserInfo::User().xq_item;
  return std::any_of(items.begin(), items.end(), [&](auto& entry) {
    return entry.second.itemcode == code && entry.second.timeleft >= permanentDays;
  });
}

bool IsOwned(const CharacterShopItem& item) {
  if (item.itemType != equipType::Character) return OwnsPermanently(item.itemCode);
  const int army = CSVManager::Instance().GetIntItem(CSVList::CharacterShopList, "ITEMCODE", item.itemCode, "CID");
  return FindBy(UserInfo::User().xq_character, &XQ_CHARACTER::army, uint16_t(army));
}
bool IsOwned(const WeaponShopItem& item) { return OwnsPermanently(item.itemCode); }
bool IsOwned(const ItemShopItem& item) {
  const LobbyUserData& user = UserInfo::User();
  const XQ_WEBITEM_DATA* owned = user.xq_webitem.Find(uint32_t(std::atoi(item.itemCode.c_str() + 1)));
  return (item.isPeriod && owned && owned->item_timeleft >= permanentDays) ||
         std::count(user.month_packages.begin(), user.month_packages.end(), item.offers[0].id);
}
bool IsOwned(const CashShopItem& item) { return OwnsPermanently(item.weapon); }
