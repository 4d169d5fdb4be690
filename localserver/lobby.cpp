// What the lobby asks for whenever it opens.
#include "game/messages/lobby.h"

#include "localserver/accounts.h"
#include "localserver/game_server.h"

namespace localserver {

namespace {

void TellBalance(Player& player, const CheckBalanceReq&) { player.Send(CheckBalanceAck{player.account->user.cash}); }

}  // namespace

const Handlers lobbyHandlers = {On<TellBalance>()};

}  // namespace localserver
