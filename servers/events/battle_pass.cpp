// The battle pass: rewards for ranks, some of them only for those who own a pass.
#include "servers/events/battle_pass.h"

#include <algorithm>

#include "messages/battle_pass.h"
#include "messages/find.h"

namespace servers {

namespace {

// Shows the battle pass, hands out its rewards and grants passes. The steps come from the shared
// prizes, while the account keeps the tiers it owns and the rewards it has claimed, each stored as
// one number made from rank and slot. Claims are checked against both before a prize is posted.
constexpr int32_t freeTier = 1;

// Rank 12, slot 1 becomes 121. Slots must stay below 10, or rank 12, slot 10 would equal rank 13,
// slot 0.
int32_t Place(int32_t rank, int32_t slot) { return rank * 10 + slot; }

void TellPass(Player& player, const PlatformBattlePassInfoReq&) {
  const PassState& state = player.account->events.pass;
  PlatformBattlePassInfoAck reply;
  for (const PassStep& step : player.shared.prizes.pass) {
    BattlePassInfo& row =
        reply.rows.emplace_back(BattlePassInfo{step.tier, step.rank, {}, Contains(state.bought, step.tier)});
    for (int32_t slot = 0; slot < int32_t(row.rewards.size()); ++slot)
      if (Contains(state.claimed, Place(step.rank, slot))) row.rewards[size_t(slot)] = BattlePassInfo::received;
  }
  player.Send(reply);
}

BattlePassResult Claim(Player& player, const PlatformBattlePassRewardReq& request) {
  PassState& state = player.account->events.pass;
  const PassStep* step = FindBy(player.shared.prizes.pass, &PassStep::rank, request.rank);
  // The slot comes from the client, so its range is checked before it is used as an index.
  if (!step || request.slot < 0 || request.slot >= int32_t(step->rewards.size())) return BattlePassResult::Unknown;
  const PassStep::Reward& reward = step->rewards[size_t(request.slot)];
  // The rank is needed even for free rewards; the others also need the step's tier to be owned.
  const bool isOpen = player.account->user.rank >= step->rank && (reward.isFree || Contains(state.bought, step->tier));
  if (!isOpen || Contains(state.claimed, Place(request.rank, request.slot))) return BattlePassResult::Refused;
  state.claimed.push_back(Place(request.rank, request.slot));
  PostPrize(player.shared, *player.account, Letter::BattlePass, {0, reward.name});
  return BattlePassResult::Done;
}
void TakeReward(Player& player, const PlatformBattlePassRewardReq& request) {
  // A simulated refusal skips Claim altogether, so nothing is marked as claimed.
  player.Send(
      PlatformBattlePassRewardAck{player.SimulatesRefusal() ? BattlePassResult::Refused : Claim(player, request)});
}

void BuyFirst(Player& player, const PlatformBattlePassBuyReq& request) {
  // Clients can get only the free tier by this request; any other tier is refused.
  if (request.tier != freeTier || player.SimulatesRefusal() || Contains(player.account->events.pass.bought, freeTier))
    return player.Send(PlatformBattlePassBuyAck{BattlePassResult::Refused});
  BuyPass(player, freeTier);
}

}  // namespace

void BuyPass(Player& player, int32_t tier) {
  std::vector<int32_t>& bought = player.account->events.pass.bought;
  // A tier already owned isn't added again, but the client is still told Done.
  if (!Contains(bought, tier)) bought.push_back(tier);
  player.Send(PlatformBattlePassBuyAck{BattlePassResult::Done});
}

const Handlers battlePassHandlers = {On<TellPass>(), On<TakeReward>(), On<BuyFirst>()};

}  // namespace servers
