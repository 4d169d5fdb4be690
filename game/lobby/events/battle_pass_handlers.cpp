/*
 * Stores the battle pass replies in the player's shared BattlePass and brings the screen and the
 * lobby's waiting flag up to date. The plain list replaces all rows and the SP list is appended to
 * it, so the plain one has to come first. Replies to buying and claiming share one path for both
 * kinds of pass, which ends early on a refusal.
 */
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/network/handlers.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/events/battle_pass_ui.h"
#include "game/lobby/events/texts.h"
#include "messages/mail.h"

static void ShowPass() {
  UserInfo::MutableUser().passWaits = BattlePass::OfPlayer().HasUnclaimed();
  // An open screen is just refreshed. A closed one opens if it is awaited; otherwise the reply
  // changes the data and the flag alone.
  if (auto screen = UIManager::GetOpen<Lobby_BattlePass>()) screen->ShowStates();
  else if (IsAwaited<Lobby_BattlePass>()) UIManager::OpenUI<Lobby_BattlePass>();
}
static void OnPass(const PlatformBattlePassInfoAck& reply) {
  // This drops the SP rows too, which keeps them from piling up when the lists are requested
  // again.
  BattlePass::OfPlayer().battlePassInfo = reply.rows;
  ShowPass();
}
static void OnSpPass(const PlatformSpBattlePassInfoAck& reply) {
  auto& rows = BattlePass::OfPlayer().battlePassInfo;
  rows.insert(rows.end(), reply.rows.begin(), reply.rows.end());
  ShowPass();
}

// Returns whether the request succeeded; otherwise shows an error.
static bool IsDone(BattlePassResult result) {
  if (result == BattlePassResult::Done) return true;
  OpenTextUI(Texts::notice, Texts::battlePassRefused);
  Send(PlatformBattlePassInfoReq{});  // the displayed data may be outdated
  return false;
}
static void Buy(BattlePassResult result) {
  if (IsDone(result)) UIManager::GetUI<Lobby_BattlePass>(true)->BuyBattlePass_ACK();
}
static void OnBuy(const PlatformBattlePassBuyAck& reply) { Buy(reply.result); }
static void OnBuySp(const PlatformSpBattlePassBuyAck& reply) { Buy(reply.result); }

static void Reward(BattlePassResult result) {
  if (!IsDone(result)) return;
  UIManager::GetUI<Lobby_BattlePass>(true)->BattlePass_Reward_ACK();
  // Has to follow the call above, which marks the reward as received; before it, the claimed
  // reward would still count as waiting.
  UserInfo::MutableUser().passWaits = BattlePass::OfPlayer().HasUnclaimed();
  Send(PlatformMailCheckReq{});
}
static void OnReward(const PlatformBattlePassRewardAck& reply) { Reward(reply.result); }
static void OnRewardSp(const PlatformSpBattlePassRewardAck& reply) { Reward(reply.result); }

const Handlers battlePassHandlers = {On<OnPass>(),  On<OnSpPass>(), On<OnBuy>(),
                                     On<OnBuySp>(), On<OnReward>(), On<OnRewardSp>()};
