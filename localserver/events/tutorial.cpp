// A new player's first steps: how far he is, and what he is given on the way.
#include <algorithm>

#include "game/messages/find.h"
#include "game/messages/lobby.h"
#include "game/messages/profile.h"
#include "localserver/server/game_server.h"

namespace localserver {

namespace {

constexpr int32_t firstEmblem = 332, firstTitle = 390;

void KeepTutorialStage(Player& player, const PlatformTutorialUpdateReq& request) {
  player.account->user.tutorialStage = std::clamp(request.stage, 0, finishedTutorial);
}

void GiveFirstEmblem(Player& player, const PlatformTutorialEmblemCompleteReq&) {
  auto& owned = player.account->emblems.emblems;
  if (FindBy(owned, &XQ_EMBLEM::define_id, firstEmblem)) return;
  owned.push_back({firstEmblem, true, forEver, 0});
  player.Send(EmblemAcquireNotice{firstEmblem, forEver});
}

void GiveFirstTitle(Player& player, const PlatformTutorialTitleCompleteReq&) {
  auto& owned = player.account->titles.titles;
  if (FindBy(owned, &XQ_TITLE::define_id, firstTitle)) return;
  owned.push_back({firstTitle, true, forEver});
  player.Send(TitleAcquireNotice{firstTitle, forEver});
}

// A present to begin with, once for each account.
void RewardTutorial(Player& player, const PlatformTutorialRewardReq&) {
  if (!std::exchange(player.account->events.hasTutorialReward, true))
    for (const char* gift : {"Double Up (1 Day)", "Double Points (7 Days)", "Supply Key x2"})
      PostPrize(player.shared, *player.account, Letter::Tutorial, {0, gift});
  player.Send(PlatformTutorialRewardAck{});
}

}  // namespace

const Handlers tutorialHandlers = {On<KeepTutorialStage>(), On<GiveFirstEmblem>(), On<GiveFirstTitle>(),
                                   On<RewardTutorial>()};

}  // namespace localserver
