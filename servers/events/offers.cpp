// Three discounted packs, which change every day, and the exchange of event coins for items.
#include "servers/events/offers.h"

#include <algorithm>

#include "messages/find.h"
#include "messages/offers.h"
#include "servers/shop/transactions.h"

namespace servers {

namespace {

// The window moves on by three offers a day and wraps around: with 7 discounted offers, day 2
// starts at index 6 and takes 6, 0 and 1. The result points into shared.goods.offers, so it must
// not outlive that table.
std::vector<const Offer*> OffersOfToday(const Shared& shared) {
  constexpr size_t perDay = 3;
  std::vector<const Offer*> all, today;
  for (const auto& [id, offer] : shared.goods.offers)
    if (offer.discount > 0) all.push_back(&offer);
  // The smaller bound keeps an offer from appearing twice when fewer than three are discounted.
  // With none, the loop doesn't run, so nothing is divided by zero.
  for (size_t i = 0; i < std::min(perDay, all.size()); ++i)
    today.push_back(all[(size_t(shared.clock.Day()) * perDay + i) % all.size()]);
  return today;
}
// Multiplies before it divides, so that the fraction is dropped only once: 99 at 15 percent off is
// 8415 / 100 = 84.
int32_t PriceToday(const Offer& offer) { return offer.price * (100 - offer.discount) / 100; }

void TellDiscounts(Player& player, const PlatformDiscountItemListReq&) {
  PlatformDiscountItemListAck reply;
  for (const Offer* offer : OffersOfToday(player.shared)) {
    const XQ_ITEM* item = player.account->FindItemOf(offer->gift.code);
    const bool isOwned = item && item->timeleft >= permanentDays;  // rented items can still be bought
    reply.items.push_back({offer->cid, offer->discount, PriceToday(*offer), offer->id, isOwned});
  }
  player.Send(reply);
}

// --- event coins

int32_t CoinsOf(const Player& player) { return int32_t(Has(*player.account, Currency::EventCoin)); }

// Crates and keys can be exchanged again and again.
bool IsUsedUp(const Shared& shared, const Gift& gift) {
  // Stays null for gifts that aren't web items, so the type may only be read after the check.
  const WebItem* item = gift.kind == Gift::WebItem ? shared.goods.FindWebItem(gift.id) : nullptr;
  return gift.kind == Gift::SupplyKey || (item && item->type == WebItem::Counted);
}
bool IsOwned(const Player& player, const Offer& offer) {
  const bool wasExchanged = Contains(player.account->events.season.exchanged, offer.id);
  return (wasExchanged && !IsUsedUp(player.shared, offer.gift)) || HasEnough(*player.account, offer.gift);
}

void TellCoins(Player& player, const PlatformEventCoinInfoReq&) {
  PlatformEventBuyItemCheckAck owned;
  for (const Offer& offer : player.shared.goods.eventOffers)
    if (IsOwned(player, offer)) owned.items.push_back(offer.id);
  player.Send(PlatformEventCoinInfoAck{CoinsOf(player)});
  player.Send(owned);
}

// Pay comes last in the condition, so that an unknown, owned or refused offer is turned down
// before any payment.
void ExchangeCoins(Player& player, const PlatformEventBuyItemReq& request) {
  const Offer* wanted = FindBy(player.shared.goods.eventOffers, &Offer::id, request.item);
  if (!wanted || IsOwned(player, *wanted) || player.SimulatesRefusal() ||
      !Pay(*player.account, wanted->currency, wanted->price))
    return player.Send(PlatformEventBuyItemAck{});
  // The prize only goes into the mail, so this entry marks the offer as exchanged from now on.
  if (!IsUsedUp(player.shared, wanted->gift)) player.account->events.season.exchanged.push_back(request.item);
  PostPrize(player.shared, *player.account, Letter::Event, {wanted->id, wanted->name});
  player.Send(PlatformEventBuyItemAck{PlatformEventBuyItemAck::Bought});
  // Refreshes the client's balance and its list of owned offers, which the exchange has just
  // changed.
  TellCoins(player, {});
}

}  // namespace

// An unknown id gives nullopt too.
std::optional<int32_t> DiscountedPrice(const Shared& shared, int32_t offer) {
  for (const Offer* one : OffersOfToday(shared))
    if (one->id == offer) return PriceToday(*one);
  return std::nullopt;
}

const Handlers offerHandlers = {On<TellDiscounts>(), On<TellCoins>(), On<ExchangeCoins>()};

}  // namespace servers
