// Replies to requests of the lobby's home and top bar.
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/network/handlers.h"
#include "messages/lobby.h"
#include "messages/mail.h"

static void OnTutorialReward(const PlatformTutorialRewardAck&) { Send(PlatformMailCheckReq{}); }  // it arrives as mail
static void OnCheckBalance(const CheckBalanceAck& reply) { UserInfo::MutableUser().cash = reply.cash; }
static void OnMenuEntered(const EnterForceSettingAck&) {}  // the screen opens by itself

const Handlers homeHandlers = {On<OnTutorialReward>(), On<OnMenuEntered>()};
const Handlers balanceHandlers(Handlers::Lobby | Handlers::Match, {On<OnCheckBalance>()});
