#include "game/lobby/shop/owned.h"

#include <algorithm>

#include "game/ground/data/user_info.h"
#include "messages/possessions.h"

static bool HasForGood(std::string_view code) {
  const auto& items = UserInfo::User().xq_item;
  return std::any_of(items.begin(), items.end(),
                     [&](auto& entry) { return entry.second.itemcode == code && entry.second.timeleft >= forEver; });
}
std::string WeaponOf(const CashShopItem& package) {
  constexpr std::pair<std::string_view, std::string_view> all[] = {
      {"E1363", "A5787"}, {"E1552", "A5769"}, {"E1442", "A5815"}, {"E2981", "A6604"},
      {"E2980", "A6610"}, {"E1520", "A5747"}, {"E2134", "A5264"}};
  for (auto& [code, weapon] : all)
    if (code == package.itemCode) return std::string(weapon);
  return {};
}

bool IsOwned(const CharacterShopItem& item) {
  if (item.itemType != equipType::Character) return HasForGood(item.itemCode);
  const int army = CSVManager::Instance().GetIntItem(CSVList::CharacterShopList, "ITEMCODE", item.itemCode, "CID");
  return FindBy(UserInfo::User().xq_character, &XQ_CHARACTER::army, uint16_t(army));
}
bool IsOwned(const WeaponShopItem& item) { return HasForGood(item.itemCode); }
bool IsOwned(const ItemShopItem& item) {
  const LobbyUserData& user = UserInfo::User();
  const XQ_WEBITEM_DATA* owned = user.xq_webitem.Find(uint32_t(std::atoi(item.itemCode.c_str() + 1)));
  return (item.isPeriod && owned && owned->item_timeleft >= forEver) ||
         std::count(user.month_packages.begin(), user.month_packages.end(), item.offers[0].id);
}
bool IsOwned(const CashShopItem& item) { return HasForGood(WeaponOf(item)); }
