// What the lobby asks for whenever it opens.
#include "game/messages/lobby.h"

#include "localserver/accounts.h"
#include "localserver/game_server.h"

namespace localserver {

namespace {

void KeepTutorialStage(Player& player, const PlatformTutorialUpdateReq& request) {
  player.account->user.tutorialStage = request.stage;
}

void TellBalance(Player& player, const CheckBalanceReq&) { player.Send(CheckBalanceAck{player.account->user.cash}); }

}  // namespace

const Handlers lobbyHandlers = {On<KeepTutorialStage>(), On<TellBalance>()};

}  // namespace localserver
