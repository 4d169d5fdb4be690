// What the lobby's home and its top bar ask for.
#include "game/ground/data/user_info.h"
#include "game/ground/network/game_net.h"
#include "game/ground/network/handlers.h"
#include "messages/lobby.h"
#include "messages/mail.h"

static void OnTutorialReward(const PlatformTutorialRewardAck&) { Send(PlatformMailCheckReq{}); }  // it comes as mail
static void OnCheckBalance(const CheckBalanceAck& reply) { UserInfo::Change().cash = reply.cash; }
static void OnMenuEntered(const EnterForceSettingAck&) {}  // the screen that it is about opens by itself

const Handlers homeHandlers = {On<OnTutorialReward>(), On<OnCheckBalance>(), On<OnMenuEntered>()};
