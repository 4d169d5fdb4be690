// Three packs at a lower price, others each day, and what there is to have for the season's coins.
#include "servers/events/offers.h"

#include <algorithm>

#include "messages/find.h"
#include "messages/offers.h"
#include "servers/shop/giving.h"

namespace servers {

namespace {

struct Discount {
  int32_t offer = 0, cid = 0, percent = 0;
};
constexpr Discount packs[] = {{380110, 8011, 30}, {380120, 8012, 20}, {380130, 8013, 40}, {380140, 8014, 50},
                              {380150, 8015, 30}, {380160, 8016, 20}, {380170, 8017, 40}};
constexpr size_t aDay = 3;

std::array<Discount, aDay> DiscountsOf(const Shared& shared) {
  std::array<Discount, aDay> today;
  for (size_t i = 0; i < aDay; ++i) today[i] = packs[(size_t(shared.clock.Day()) * aDay + i) % std::size(packs)];
  return today;
}
int32_t PriceOf(const Shared& shared, const Discount& discount) {
  const Offer* offer = shared.goods.FindOffer(discount.offer);
  return offer ? offer->price * (100 - discount.percent) / 100 : 0;
}

void TellDiscounts(Player& player, const PlatformDiscountItemListReq&) {
  PlatformDiscountItemListAck reply;
  for (const Discount& discount : DiscountsOf(player.shared)) {
    const Offer* offer = player.shared.goods.FindOffer(discount.offer);
    const bool isOwned = offer && player.account->FindItemOf(offer->gift.code);
    reply.items.push_back({discount.cid, discount.percent, PriceOf(player.shared, discount), discount.offer, isOwned});
  }
  player.Send(reply);
}

// ---- event coins

int32_t CoinsOf(const Player& player) { return int32_t(Has(*player.account, Currency::EventCoin)); }

void TellCoins(Player& player, const PlatformEventCoinInfoReq&) {
  player.Send(PlatformEventCoinInfoAck{CoinsOf(player)});
  player.Send(PlatformEventBuyItemCheckAck{player.account->events.season.exchanged});
}

void ExchangeCoins(Player& player, const PlatformEventBuyItemReq& request) {
  std::vector<int32_t>& exchanged = player.account->events.season.exchanged;
  const Offer* wanted = FindBy(player.shared.goods.eventOffers, &Offer::id, request.item);
  const bool isNew = !Contains(exchanged, request.item);
  if (!wanted || !isNew || player.ShallBeRefused() || !Pay(*player.account, wanted->currency, wanted->price))
    return player.Send(PlatformEventBuyItemAck{});
  exchanged.push_back(request.item);
  PostPrize(player.shared, *player.account, Letter::Event, {wanted->id, wanted->name});
  player.Send(PlatformEventBuyItemAck{PlatformEventBuyItemAck::Bought});
  TellCoins(player, {});
}

}  // namespace

std::optional<int32_t> DiscountedPrice(const Shared& shared, int32_t offer) {
  for (const Discount& discount : DiscountsOf(shared))
    if (discount.offer == offer) return PriceOf(shared, discount);
  return std::nullopt;
}

const Handlers offerHandlers = {On<TellDiscounts>(), On<TellCoins>(), On<ExchangeCoins>()};

}  // namespace servers
