// Buying things in the shop.
#include "messages/shop.h"

#include "messages/lobby.h"
#include "servers/events/offers.h"
#include "servers/shop/capsules.h"
#include "servers/shop/packages.h"
#include "servers/shop/transactions.h"

namespace servers {

namespace {

// A client that asks for an owned item has missed the reply to its purchase, so this sends the item again.
void TellOwned(Player& player, const Gift& gift) {
  if (gift.kind == Gift::Character) player.Send(player.account->characters);
  const XQ_ITEM* item = gift.kind == Gift::Item ? player.account->FindItemOf(gift.code) : nullptr;
  if (item && item->duration == fullDurability)  // as the client will assume
    player.Send(RewardItemNotice{RewardItemNotice::Weapon{item->timeleft, item->itemcode, item->iasn}});
  TellMoney(player);
}

struct Sale {
  Purchase result = Purchase::NotForSale;
  Given given;
};
// Takes the money and gives the item, or does neither. `kinds` = what the request may buy.
Sale Sell(Player& player, int32_t id, std::initializer_list<Gift::Kind> kinds, std::optional<int32_t> price = {}) {
  const Offer* offer = player.shared.goods.FindOffer(id);
  const bool fits = offer && std::count(kinds.begin(), kinds.end(), offer->gift.kind);
  if (player.SimulatesRefusal()) return {Purchase::Refused};
  if (!fits || !offer->isSold || offer->currency == Currency::RealMoney) return {};
  if (HasEnough(*player.account, offer->gift)) {
    TellOwned(player, offer->gift);
    return {Purchase::OwnedAlready};
  }
  if (!Pay(*player.account, offer->currency, price.value_or(offer->price))) return {Purchase::TooPoor};
  const Sale sale{Purchase::Done, Give(player, offer->gift)};
  TellMoney(player);
  return sale;
}

void SellCharacter(Player& player, const BuyCharacterReq& request) {
  const Sale sale = Sell(player, request.offer, {Gift::Character});
  if (sale.result == Purchase::Done) player.Send(player.account->characters);
  player.Send(BuyCharacterAck{sale.result});
}

BuyArmsAck SellArms(Player& player, int32_t offer) {
  const Sale sale = Sell(player, offer, {Gift::Item});
  return {sale.result,
          {.serial = sale.given.serial, .timeleft = uint16_t(sale.given.timeleft), .code = sale.given.gift.code}};
}
void SellForSp(Player& player, const BuyArmsReq& request) { player.Send(SellArms(player, request.offer)); }
void SellForCash(Player& player, const BuyCashItemReq& request) { player.Send(SellArms(player, request.offer)); }

// Weapons in packages and keys are reported by notices of their own.
BuyDirectUseCashItemAck SellItem(Player& player, int32_t offer, std::optional<int32_t> price = {}) {
  const Sale sale = Sell(player, offer, {Gift::WebItem, Gift::SupplyKey, Gift::Item}, price);
  if (sale.result == Purchase::Done && sale.given.gift.kind != Gift::WebItem) TellGift(player, sale.given);
  return {sale.result, sale.given.gift.id, int32_t(sale.given.timeleft)};
}
void SellItemForSp(Player& player, const BuySpItemReq& request) { player.Send(SellItem(player, request.offer)); }
void SellItemForCash(Player& player, const BuyDirectUseCashItemReq& request) {
  player.Send(SellItem(player, request.offer));
}

void SellDiscounted(Player& player, const PlatformDiscountItemBuyReq& request) {
  const auto price = DiscountedPrice(player.shared, request.offer);
  player.Send(price ? SellItem(player, request.offer, price) : BuyDirectUseCashItemAck{Purchase::NotForSale});
}

void SellSp(Player& player, const PlatformBuyDirectMoneyReq& request) {
  const Sale sale = Sell(player, request.offer, {Gift::Sp});
  if (sale.result != Purchase::Done) return player.Send(BuyDirectUseCashItemAck{sale.result});
  player.Send(PlatformBuyMoneyNotice{PlatformBuyMoneyNotice::Sp, player.account->user.salary});
}

void SellCoins(Player& player, const BuyCoinReq& request) {
  constexpr int32_t supplyCoins = 6;
  const bool forSupplyBox = request.kind == supplyCoins;
  const Sale sale = forSupplyBox ? Sell(player, request.offer, {Gift::SupplyCoin})
                                 : Sell(player, request.offer, {Gift::SilverCoin, Gift::GoldCoin});
  const auto has = [&](Currency currency) { return int32_t(Has(*player.account, currency)); };
  player.Send(BuyCoinAck{sale.result, has(Currency::Sp),
                         has(forSupplyBox ? Currency::SupplyCoin : Currency::SilverCoin), has(Currency::GoldCoin)});
}

void TellMonthPackage(Player& player, const PlatformCheckExistMonthPackageReq& request) {
  const Offer* offer = player.shared.goods.FindOffer(request.item);
  const bool runs = offer && RunsPackage(*player.account, offer->gift.id);
  player.Send(PlatformCheckExistMonthPackageAck{runs, request.item});
}

// Sent for the inventory and for each page of the shop. The capsule machines are the shop's first page.
void OpenPage(Player& player, const EnterForceSettingReq& request) {
  constexpr uint8_t capsules = 7;
  player.Send(EnterForceSettingAck{});
  if (request.tab == capsules) TellMachines(player);
}

// Requested whenever the lobby opens.
void TellBalance(Player& player, const CheckBalanceReq&) { player.Send(CheckBalanceAck{player.account->user.cash}); }

}  // namespace

const Handlers shopHandlers = {On<SellCharacter>(),    On<SellDiscounted>(),  On<SellForSp>(),  On<SellForCash>(),
                               On<SellItemForSp>(),    On<SellItemForCash>(), On<SellSp>(),     On<SellCoins>(),
                               On<TellMonthPackage>(), On<OpenPage>(),        On<TellBalance>()};

}  // namespace servers
