// What the lobby's home and its top bar ask for.
#include "game/lobby/lobby_main_ui.h"
#include "game/lobby/lobby_top_ui.h"
#include "game/lobby/network_lobby.h"
#include "game/messages/lobby.h"
#include "game/network/game_net.h"

static void OnMailCheck(const PlatformMailCheckAck& reply) {
  if (auto bar = UIManager::GetUI<LobbyTopUI>(false)) bar->UpdateMailCheck(reply.unread);
}
static void OnFriendRequests(const MessengerGetRequestUserFriendListAck& reply) {
  auto& requests = UserInfo::User().xq_request_friend;
  requests.Clear();
  for (const XQ_FRIEND_REQUEST& from : reply.requests)
    requests[from.nickname] = {.nickname = from.nickname,
                               .rank = from.rank,
                               .emblem_id = from.emblem_id,
                               .emblem_effect = std::max(0, from.emblem_effect),
                               .title_id = from.title_id,
                               .title_effect = std::max(0, from.title_effect),
                               .friend_clanid = from.clan_id};
  if (auto bar = UIManager::GetOpen<LobbyTopUI>(); bar && !UIManager::IsOpen(eUItype::LobbyFriendsUI))
    bar->friendList_Req();
}
static void OnTutorialReward(const PlatformTutorialRewardAck&) { Send(PlatformMailCheckReq{}); }  // it comes as mail
static void OnCheckBalance(const CheckBalanceAck& reply) { UserInfo::User().cash = reply.cash; }
static void OnMenuEntered(const EnterForceSettingAck&) {}  // the screen that it is about opens by itself
static void OnAttendanceInfo(const AttendanceInfoAck& reply) {
  auto home = UIManager::GetUI<Lobby_MainUI>(false);
  if (home && reply.attend_today) home->ToDayAttendanceMessage();
}

const Handlers homeHandlers = {
    On<OnMailCheck>(),    On<OnFriendRequests>(), On<OnTutorialReward>(),
    On<OnCheckBalance>(), On<OnAttendanceInfo>(), On<OnMenuEntered>(),
};
