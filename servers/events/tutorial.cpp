// The tutorial's progress and rewards.
#include <algorithm>

#include "messages/lobby.h"
#include "servers/people/badge_rewards.h"

namespace servers {

namespace {

constexpr int32_t firstEmblem = 332, firstTitle = 390;

void KeepTutorialStage(Player& player, const PlatformTutorialUpdateReq& request) {
  // The stage comes from the client, so it is forced into the range from 0 to finishedTutorial.
  // Within that range it may also go back.
  player.account->user.tutorialStage = std::clamp(request.stage, 0, finishedTutorial);
}

void GiveFirstEmblem(Player& player, const PlatformTutorialEmblemCompleteReq&) { GiveEmblem(player, firstEmblem); }
void GiveFirstTitle(Player& player, const PlatformTutorialTitleCompleteReq&) { GiveTitle(player, firstTitle); }

// A starting gift, once per account.
void RewardTutorial(Player& player, const PlatformTutorialRewardReq&) {
  // Sets the flag and tests its old value in one step, so only the first request mails the gifts.
  // PostPrize finds them by name, so the names must match those of the goods.
  if (!std::exchange(player.account->events.hasTutorialReward, true))
    for (const char* gift : {"Double Up (1 Day)", "Double Points (7 Days)", "Supply Key x2"})
      PostPrize(player.shared, *player.account, Letter::Tutorial, {0, gift});
  // Repeated requests get the same answer, just without gifts.
  player.Send(PlatformTutorialRewardAck{});
}

}  // namespace

const Handlers tutorialHandlers = {On<KeepTutorialStage>(), On<GiveFirstEmblem>(), On<GiveFirstTitle>(),
                                   On<RewardTutorial>()};

}  // namespace servers
