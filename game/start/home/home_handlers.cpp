// Replies to requests of the lobby's home and top bar.
#include "game/ground/data/user_info.h"
#include "game/ground/network/game_net.h"
#include "game/ground/network/handlers.h"
#include "messages/lobby.h"
#include "messages/mail.h"

static void OnTutorialReward(const PlatformTutorialRewardAck&) { Send(PlatformMailCheckReq{}); }  // it arrives as mail
static void OnCheckBalance(const CheckBalanceAck& reply) { UserInfo::Change().cash = reply.cash; }
static void OnMenuEntered(const EnterForceSettingAck&) {}  // the screen opens by itself

const Handlers homeHandlers = {On<OnTutorialReward>(), On<OnCheckBalance>(), On<OnMenuEntered>()};
