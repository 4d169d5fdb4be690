// What the lobby asks for whenever it opens.
#include "game/messages/lobby.h"

#include "localserver/accounts.h"
#include "localserver/game_server.h"

namespace localserver {

namespace {

void CountMail(Player& player, const PlatformMailCheckReq&) { player.Send(PlatformMailCheckAck{0}); }

void KeepTutorialStage(Player& player, const PlatformTutorialUpdateReq& request) {
  player.account->user.tutorialStage = request.stage;
}

void TellAttendance(Player& player, const AttendanceInfoReq&) { player.Send(AttendanceInfoAck{}); }

void TellBalance(Player& player, const CheckBalanceReq&) { player.Send(CheckBalanceAck{player.account->user.cash}); }

}  // namespace

const Handlers lobbyHandlers = {On<CountMail>(), On<KeepTutorialStage>(), On<TellAttendance>(), On<TellBalance>()};

}  // namespace localserver
