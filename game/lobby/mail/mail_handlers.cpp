#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/network/handlers.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/mail/lobby_mail_ui.h"
#include "game/lobby/rewards/sp_instead.h"
#include "messages/mail.h"

static void OnMailCheck(const PlatformMailCheckAck& reply) { UserInfo::MutableUser().letters = reply.unread; }
static void OnMails(const PlatformMailInfoAck& reply) {
  UIManager::GetUI<LobbyMailUI>(true)->Mail_Info_Ack(reply.mails);
  if (IsAwaited<LobbyMailUI>()) UIManager::OpenUI<LobbyMailUI>();
}
static void OnReceived(const PlatformMailReciveAck& reply) {
  UIManager::GetUI<LobbyMailUI>(true)->Mail_Recive_Ack(reply.result);
}

// SP paid in place of a gift isn't announced during a match. Without this, the next reward would include it.
static void OnReceivedInMatch(const PlatformMailReciveAck&) { TakeSpInstead(); }

const Handlers mailHandlers = {On<OnMailCheck>(), On<OnMails>(), On<OnReceived>()};
const Handlers mailInMatchHandlers(Handlers::Match, {On<OnReceivedInMatch>()});
