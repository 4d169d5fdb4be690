// What the lobby asks for whenever it opens.
#include "game/messages/lobby.h"

#include "localserver/accounts.h"
#include "localserver/game_server.h"

namespace localserver {

namespace {

void KeepTutorialStage(Player& player, const PlatformTutorialUpdateReq& request) {
  player.account->user.tutorialStage = request.stage;
}

// A present to begin with, once for each account.
void RewardTutorial(Player& player, const PlatformTutorialRewardReq&) {
  if (!std::exchange(player.account->events.hasTutorialReward, true))
    for (const char* gift : {"Double Up (1 Day)", "Double Points (7 Days)", "Supply Key x2"})
      PostPrize(player.world, *player.account, Letter::Tutorial, {0, gift});
  player.Send(PlatformTutorialRewardAck{});
}

void TellBalance(Player& player, const CheckBalanceReq&) { player.Send(CheckBalanceAck{player.account->user.cash}); }

}  // namespace

const Handlers lobbyHandlers = {On<KeepTutorialStage>(), On<RewardTutorial>(), On<TellBalance>()};

}  // namespace localserver
