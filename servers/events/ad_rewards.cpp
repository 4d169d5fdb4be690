// Rewards for watching adverts, a few times a day.
#include "messages/shop.h"
#include "servers/shop/transactions.h"

namespace servers {

static void Reward(Player& player, const PlatformAdmobRewardReq&) {
  constexpr int32_t maxPerDay = 5;
  AdRewards& films = player.account->adRewards;
  const int64_t today = player.shared.clock.Day();
  if (films.day != today) films = {today};
  const Offer* offer = player.shared.goods.FindOffer(PlatformAdmobRewardReq::offer);
  if (!offer || films.count >= maxPerDay) return;
  ++films.count;
  Give(player, offer->gift);
  TellMoney(player);
}

const Handlers filmHandlers = {On<Reward>()};

}  // namespace servers
