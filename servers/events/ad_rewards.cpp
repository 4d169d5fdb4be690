// Rewards for watching adverts, a few times a day.
#include "messages/shop.h"
#include "servers/shop/transactions.h"

namespace servers {

// Gives the gift of a fixed shop offer for a watched advert, at most five times a day for each
// account.
static void Reward(Player& player, const PlatformAdmobRewardReq&) {
  constexpr int32_t maxPerDay = 5;
  AdRewards& rewards = player.account->adRewards;
  const int64_t today = player.shared.clock.Day();
  // A new day replaces the whole state, which clears the count.
  if (rewards.day != today) rewards = {today};
  const Offer* offer = player.shared.goods.FindOffer(PlatformAdmobRewardReq::offer);
  // A missing offer doesn't use up one of the day's rewards.
  if (!offer || rewards.count >= maxPerDay) return;
  ++rewards.count;
  Give(player, offer->gift);
  TellMoney(player);
}

const Handlers adHandlers = {On<Reward>()};

}  // namespace servers
