#include "game/lobby/shop/prices.h"

#include <fmt/format.h>

#include "game/common/data/user_info.h"
#include "game/common/ui/ui_base.h"
#include "game/lobby/store/iap_manager.h"

bool CanPay(const ShopItem& item, const ShopOffer& offer) {
  const LobbyUserData& user = UserInfo::User();
  return !item.product.empty() || offer.price <= (item.isCash ? user.cash : user.salary);
}
std::string PriceText(const ShopItem& item, const ShopOffer& offer) {
  if (item.product.empty()) return UIBase::GetMoneyToString(offer.price);
  const std::string price = IAPManager::Instance()->GetPrice(item.product);
  return price.empty() ? fmt::format("THB {}", offer.price) : price;  // until the store has replied
}
Colour PriceColour(const ShopItem& item, const ShopOffer& offer) {
  return CanPay(item, offer) ? Colour() : Colour(1, .62f, .42f);
}
