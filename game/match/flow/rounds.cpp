#include "game/match/flow/rounds.h"

#include "game/common/scenes/util.h"
#include "game/match/camera/observer_move.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/player_camera.h"
#include "game/match/characters/player_move.h"
#include "game/match/controls/input_manager.h"
#include "game/match/effects/effect.h"
#include "game/match/flow/in_game_receive.h"
#include "game/match/flow/ingame.h"
#include "game/match/flow/players.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/missions/mission_manager.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/inventory.h"
#include "messages/match_rules.h"

using enum eTEAMFLAG;

void Rounds::Kill(uint16_t killerId, uint16_t deadId, const std::string& weapon, int kills) {
  const Ref<Character> killer = Character::Find(killerId), dead = Character::Find(deadId);
  if (!killer || !dead) return;
  const bool ofAnEnemy = killer != dead && Character::IsEnemy(*killer, *dead);
  const bool isIncluded = ofAnEnemy && ledger.IsIncluded(killerId, kills);
  if (int& count = killer->PlayData.KillCount; ofAnEnemy && !isIncluded)  // messages may arrive in a different order
    count = match.isIndividualMode ? count + 1 : std::max(count, LimitCount(kills));
  if (!isIncluded || dead->IsMine) ++dead->PlayData.DeadCount;  // nobody sends the player's own deaths
  if (killer == dead) ++dead->PlayData.Suicide;

  InGameUI& hud = *InGameUI::instance;
  hud.killLogUI->AddKillLog(killer, *dead, weapon);
  if (killer->IsMine && !dead->IsMine) hud.killMarkUI->SetKillMarkUI(false);
  if (dead->IsMine && killer != dead) dead->_PlayerCamera->TurnTo(killer);
  if (ofAnEnemy && !isIncluded && CountsPoints(Util::CurrentGameMode)) {
    match.TeamPlayInfo[killer->GetTeamFlag()] += MatchRules::pointsPerKill;
    ShowScores();
  }
}

static void SendFinalPosition() {
  constexpr int repetitions = 3;  // no later message would make up for a lost one
  const Ref<Character>& me = Character::MyPlayer;
  if (!me || !me->Move || me->Status.IsDeath()) return;
  for (int i = 0; i < repetitions; ++i)
    InGameSend::CharacterMove(me->Move->LandingPoint(), me->object().Angles().y, {}, me->_PlayerCamera->GetAimAngle());
}

void AllowActions(bool on) {
  InGameSend::ReadyToSend = on;
  InputBlock::All = !on;
}
void StopAllPlayers() {
  MissionManager::MissionRoundEnd();
  SendFinalPosition();
  AllowActions(false);
  const Ref<Character>& me = Character::MyPlayer;
  if (me && me->Inven && me->Inven->CurrentWeapon) me->Inven->CurrentWeapon->LeaveZoom();
  for (const Ref<Character>& body : PoolingManager::Character.GetList()) {
    if (body->Move) body->Move->Init();
    if (body->_observerMove) body->_observerMove->Init();
  }
}

void Rounds::End(eTEAMFLAG winner) {
  ++finished;
  InGameUI& hud = *InGameUI::instance;
  hud.textToSpeechUI->ToggleTTS(false);
  Hide(hud.killLogUI->deathLogObj);
  Show(hud.scoreUI);
  hud.SetRoundWin(true, winner);
  hud.miniScoreUI->StopTimeUI();
  if (!match.isIndividualMode && (winner == REDTEAM || winner == BLUETEAM)) {
    ++match.TeamPlayInfo[winner];
    for (const Ref<Character>& player : match.TeamInfo[winner]) ++player->PlayData.RoundWin;
    for (const Ref<Character>& player : match.TeamInfo[winner == REDTEAM ? BLUETEAM : REDTEAM])
      ++player->PlayData.RoundLose;
    ShowScores();
  }
  InGameObject::DeathBlock = true;
  Effect::EffectOff("Smoke");
  StopAllPlayers();
}
void Rounds::Start() {
  match.CurrentRound = finished + 1;
  InGameUI& hud = *InGameUI::instance;
  Hide(hud.scoreUI);
  hud.SetRoundWin(false, INDIVIDUAL);
  hud.InGameChattingSetting(false);
  MissionManager::MissionRoundStart();
  InGameObject::DeathBlock = false;
  if (match.entry.HasBegun()) AllowActions(true);  // otherwise, the player is still loading the map
  for (const Ref<Effect>& effect : PoolingManager::Effect.GetList()) effect->Remove();
}

void Rounds::SetScores(int blue, int red) {
  if (match.isIndividualMode) return;
  match.TeamPlayInfo = {{REDTEAM, red}, {BLUETEAM, blue}};
  finished = blue + red;
  match.CurrentRound = finished + 1;
  ShowScores();
}
void Rounds::ShowScores() const {
  InGameUI::instance->miniScoreUI->ScoreUp(match.TeamPlayInfo[BLUETEAM], match.TeamPlayInfo[REDTEAM]);
}
