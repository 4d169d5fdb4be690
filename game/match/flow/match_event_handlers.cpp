// Messages of the match server about the match itself.
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/network/handlers.h"
#include "game/common/network/lost_connection.h"
#include "game/common/ui/message_boxes.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/flow/in_game_receive.h"
#include "game/match/flow/ingame.h"
#include "game/match/flow/leaving.h"
#include "game/match/hud/in_game_ui.h"

namespace {

void OnEntered(const EnterAck& answer) { InGameReceive::DediServerConnectSuccessEvent(answer.user); }
void OnAliveQuestion(const AliveCheckAck&) {
  InGameSend::Send(AliveCheckReq{Character::MyPlayer && Character::MyPlayer->Status.IsDeath()});
}
void OnTimer(const TimerAck& timer) { InGameReceive::StartClock(timer.time); }

// Sets the clock only when it is far off the server's. Slow replies must not make it jump.
void OnLatency(const PlayLatencyAck& answer) {
  constexpr float minCorrection = 5;
  InGameUI& hud = *InGameUI::instance;
  hud.UpdateLatency(GameNet::Instance()->UDP.Latency());
  if (Ingame::instance->end.HasEnded()) return;
  MiniScoreUI& clock = *hud.miniScoreUI;
  const float remaining = std::trunc(answer.remainingTime);
  if (!clock.IsRunning()) {
    if (InGameSend::ReadyToSend && remaining > 0) clock.StartTimeUI(remaining);  // the message that starts it was lost
    return;
  }
  if (std::abs(clock.RemainTime - remaining) >= minCorrection) clock.timeValue = clock.GameTime - remaining;
}

// ---- leaving

void OnDisconnected(const NetDisconAck& notice) {
  if (!notice.out || notice.user != UserInfo::GameID) return;
  AllowActions(false);
  LoseMatch();
}
void OnForcedOut(const UserForcedDisconnectNotice&) {
  AllowActions(false);
  OpenTextUI(Texts::notice, Texts::serverHungUp, TextUIType::Netwrok, SessionErrorChecker::BackToTitle);
}
void OnLeft(const ExitDuringPlayAck& left) { InGameReceive::PlayerLeft(left.user); }

// ---- the bomb

void OnPlanted(const MissionObjInstallAck& planted) {
  InGameReceive::MissionObjectInstallEvent(planted.user, planted.area);
}
void OnDefused(const MissionObjDismantlingAck& defused) { InGameReceive::MissionObjectDismantlingEvent(defused.user); }
void OnExplosion(const MissionObjExplosionAck&) { InGameReceive::MissionObjectExplosionEvent(); }
}  // namespace

const Handlers matchEventHandlers(Handlers::MatchServer,
                                  {On<OnEntered>(), On<OnAliveQuestion>(), On<OnTimer>(), On<OnLatency>(),
                                   On<OnDisconnected>(), On<OnForcedOut>(), On<OnLeft>(), On<OnPlanted>(),
                                   On<OnDefused>(), On<OnExplosion>()});
