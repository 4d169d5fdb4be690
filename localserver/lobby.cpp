// What the lobby asks for whenever it opens.
#include "game/messages/lobby.h"

#include "game/messages/rooms.h"
#include "localserver/game_server.h"

namespace localserver {

namespace {

void CountMail(Player& player, const PlatformMailCheckReq&) { player.Send(PlatformMailCheckAck{0}); }

void TellAttendance(Player& player, const AttendanceInfoReq&) { player.Send(AttendanceInfoAck{}); }

// A look at the inventory or at a shop.
void LookAway(Player& player, const EnterForceSettingReq&) { player.Send(EnterForceSettingAck{}); }

}  // namespace

const Handlers lobbyHandlers = {On<CountMail>(), On<TellAttendance>(), On<LookAway>()};

}  // namespace localserver
