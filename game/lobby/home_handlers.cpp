// What the lobby's home and its top bar ask for.
#include "game/lobby/lobby_main_ui.h"
#include "game/lobby/lobby_top_ui.h"
#include "game/lobby/network_lobby.h"
#include "game/messages/lobby.h"
#include "game/network/game_net.h"

static void OnMailCheck(const PlatformMailCheckAck& reply) {
  if (auto bar = UIManager::GetUI<LobbyTopUI>(false)) bar->UpdateMailCheck(reply.unread);
}
static void OnTutorialReward(const PlatformTutorialRewardAck&) { Send(PlatformMailCheckReq{}); }  // it comes as mail
static void OnCheckBalance(const CheckBalanceAck& reply) { UserInfo::User().cash = reply.cash; }
static void OnMenuEntered(const EnterForceSettingAck&) {}  // the screen that it is about opens by itself
static void OnAttendanceInfo(const AttendanceInfoAck& reply) {
  auto home = UIManager::GetUI<Lobby_MainUI>(false);
  if (home && reply.attend_today) home->ToDayAttendanceMessage();
}

const Handlers homeHandlers = {
    On<OnMailCheck>(), On<OnTutorialReward>(), On<OnCheckBalance>(), On<OnAttendanceInfo>(), On<OnMenuEntered>(),
};
