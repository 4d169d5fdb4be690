// What the lobby's home and its top bar ask for.
#include "game/lobby/lobby_main_ui.h"
#include "game/lobby/lobby_top_ui.h"
#include "game/lobby_protocol/network_lobby.h"
#include "game/messages/lobby.h"
#include "game/messages/login.h"

static void GameServer_MailCheck_Ack(const PlatformMailCheckAck& reply) {
  if (auto bar = UIManager::GetUI<LobbyTopUI>(false)) bar->UpdateMailCheck(reply.unread);
}
static void GameServer_CheckBalance_Ack(const CheckBalanceAck& reply) {
  UserInfo::User().cash = reply.cash;
  if (auto bar = UIManager::GetUI<LobbyTopUI>(false)) bar->UpdateMoney();
}
static void GameServer_AttendanceInfo_Ack(const AttendanceInfoAck& reply) {
  auto home = UIManager::GetUI<Lobby_MainUI>(false);
  if (home && reply.attend_today) home->ToDayAttendanceMessage();
}

const Handlers homeHandlers = {
    On<GameServer_MailCheck_Ack>(),
    On<GameServer_CheckBalance_Ack>(),
    On<GameServer_AttendanceInfo_Ack>(),
};
