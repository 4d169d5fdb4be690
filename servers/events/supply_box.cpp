/*
 * Runs the supply box: players earn keys with kills, open a box with them, and pay coins to have
 * it filled anew. The stock of prizes is shared by all players, while each account keeps the
 * prizes inside its own box. Requests reach that box through CurrentPrizes, which drops what has
 * run out and fills an empty box. Opening takes one piece from the stock, gives it to the player
 * and fills the box again.
 */
#include "servers/events/supply_box.h"

#include <algorithm>
#include <numeric>

#include "messages/find.h"
#include "messages/supply_box.h"
#include "servers/base/random.h"
#include "servers/shop/transactions.h"

namespace servers {

namespace {

constexpr size_t prizesInBox = 8;
constexpr int32_t killsPerKey = 30;

// The season's remaining stock by ITEMID. A new season begins when too little is left to fill a box.
const std::map<int32_t, int32_t>& SeasonStock(Shared& shared) {
  // Adds up all remaining pieces, not the number of different prizes.
  const auto sum = [&] {
    return std::accumulate(shared.supplies->begin(), shared.supplies->end(), 0u,
                           [](uint32_t all, auto& one) { return all + uint32_t(one.second); });
  };
  // A new season overwrites the counts instead of adding to them, so the last few pieces of the
  // old one are lost.
  if (sum() < prizesInBox)
    for (const BoxPrize& prize : shared.prizes.supplyBox) shared.supplies.Change()[prize.id] = prize.count;
  return *shared.supplies;
}
// May begin a new season as a side effect. A prize without an entry counts as out of stock.
int32_t StockOf(Shared& shared, int32_t prize) {
  const auto& stock = SeasonStock(shared);
  const auto found = stock.find(prize);
  return found == stock.end() ? 0 : found->second;
}

// Draws eight prizes from the remaining stock, all equally likely.
void Fill(Player& player) {
  // Holds one entry for each remaining piece: a stock of 3 of one prize and 1 of another gives
  // four entries, so the first is three times as likely to be drawn. The same prize can therefore
  // be in a box more than once.
  std::vector<int32_t> all;
  for (const BoxPrize& prize : player.shared.prizes.supplyBox)
    all.insert(all.end(), size_t(StockOf(player.shared, prize.id)), prize.id);
  auto& inside = player.account->supplyBox.inside;
  inside.clear();
  std::sample(all.begin(), all.end(), std::back_inserter(inside), prizesInBox, RandomEngine());
  // Sampling keeps the prizes in the order of the table, so they have to be mixed afterwards.
  std::shuffle(inside.begin(), inside.end(), RandomEngine());
}
// The prizes in the player's box, without those that have run out since it was filled.
std::vector<int32_t>& CurrentPrizes(Player& player) {
  auto& inside = player.account->supplyBox.inside;
  // Other players draw from the same stock, so a prize can run out while it lies in this box.
  std::erase_if(inside, [&](int32_t prize) { return StockOf(player.shared, prize) == 0; });
  if (inside.empty()) Fill(player);
  return inside;
}

// The default argument lets Refresh and Open send the new contents without a request.
void TellInside(Player& player, const SupplyBoxItemReq& = {}) {
  SupplyBoxItemAck reply;
  for (int32_t prize : CurrentPrizes(player)) reply.items.push_back({prize, 1});
  if (player.SimulatesRefusal()) reply = {SupplyBoxResult::Refused, {}};
  player.Send(reply);
}
void TellAll(Player& player, const SupplyBoxFullItemReq&) {
  SupplyBoxFullItemAck reply;
  for (const BoxPrize& prize : player.shared.prizes.supplyBox)
    reply.prizes.push_back({prize.type, prize.id, StockOf(player.shared, prize.id), prize.code});
  player.Send(reply);
}
void Enter(Player& player, const SupplyBoxEnterReq&) {
  const auto has = [&](Currency currency) {
    // Limits the balance while it still has 64 bits, as the message has only 32 for it.
    return uint32_t(std::min<int64_t>(Has(*player.account, currency), SupplyCoinKeyCountNotice::most));
  };
  player.Send(SupplyCoinKeyCountNotice{has(Currency::SupplyKey), has(Currency::SupplyCoin)});
}
void Leave(Player&, const SupplyBoxLeaveReq&) {}

void Refresh(Player& player, const SupplyBoxRefreshReq&) {
  constexpr int32_t price = 1;
  if (player.SimulatesRefusal() || !Pay(*player.account, Currency::SupplyCoin, price))
    return player.Send(SupplyBoxItemAck{SupplyBoxResult::Refused, {}});
  // Filled only after the payment, so a refused request leaves the old box as it was.
  Fill(player);
  player.Send(SupplyBoxRefreshAck{price});
  TellInside(player);
}

// Items are described by their serial and code, timed web items by their days, and everything else
// as a single piece.
SupplyBoxRewardItemNotice Describe(const Player& player, const Given& given) {
  using Notice = SupplyBoxRewardItemNotice;
  if (given.gift.kind == Gift::Item)
    return {Notice::Item{given.serial, given.gift.code, given.timeleft, uint16_t(given.gift.days)}};
  const WebItem* item = player.shared.goods.FindWebItem(given.gift.id);
  if (item && item->type == WebItem::Timed)
    return {Notice::WebItem{Notice::WebItem::ForDays{given.gift.id, given.timeleft, given.gift.days}}};
  return {Notice::WebItem{Notice::WebItem::Piece{given.gift.id, 0}}};
}

void Open(Player& player, const SupplyBoxUseReq&) {
  const std::vector<int32_t> inside = CurrentPrizes(player);
  // Points into the table of prizes and not into the box, so it stays valid when Fill replaces the
  // contents.
  const BoxPrize* prize =
      inside.empty() ? nullptr
                     : FindBy(player.shared.prizes.supplyBox, &BoxPrize::id, inside[RandomBelow(inside.size())]);
  const auto gift = prize ? player.shared.goods.FindGift(prize->name) : std::nullopt;
  // Everything that can fail is checked before Pay, so no key is spent on a prize that can't be
  // given.
  if (!gift || player.SimulatesRefusal() || !Pay(*player.account, Currency::SupplyKey, SupplyBoxUseReq::keys))
    return player.Send(SupplyBoxUseAck{SupplyBoxResult::Refused});
  // Taken from the stock before Fill, so that the next box can't contain this piece. CurrentPrizes
  // has left only prizes with stock, so the count doesn't fall below zero.
  const int32_t left = --player.shared.supplies.Change()[prize->id];
  const Given given = GivePrize(player, *gift);
  Fill(player);
  player.Send(SupplyBoxUseAck{SupplyBoxResult::Done, uint32_t(Has(*player.account, Currency::SupplyKey))});
  player.Send(SupplyBoxUpdateItemCountNotice{prize->id, left});
  player.Send(Describe(player, given));
  TellInside(player);
}

}  // namespace

void EarnKeys(Player& player, int32_t kills) {
  SupplyBox& box = player.account->supplyBox;
  // Kills left over count towards the next key: 25 kept and 40 new ones make 65, which gives 2
  // keys and keeps 5.
  box.kills += kills;
  const int32_t keys = box.kills / killsPerKey;
  box.kills %= killsPerKey;
  box.newKeys += keys;
  if (keys > 0) Give(player, {.kind = Gift::SupplyKey, .count = keys});
}
void TellNewKeys(Player& player) {
  // Reading also clears the count, so the same keys aren't announced after the next match as well.
  const int32_t keys = std::exchange(player.account->supplyBox.newKeys, 0);
  if (keys > 0) player.Send(RewardItemNotice{RewardItemNotice::SupplyKeys{keys}});
}

const Handlers supplyBoxHandlers = {On<Enter>(),   On<Leave>(),   On<TellInside>(),
                                    On<TellAll>(), On<Refresh>(), On<Open>()};

}  // namespace servers
