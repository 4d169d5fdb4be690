#include "game/match/flow/ingame.h"

#include "game/common/data/tutorial.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/message_boxes.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/flow/in_game_receive.h"
#include "game/match/flow/leaving.h"
#include "game/match/flow/network_ingame.h"
#include "game/match/flow/preload_match.h"
#include "game/match/flow/standalone_map.h"
#include "game/match/flow/texts.h"
#include "game/match/flow/training.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/missions/mission_manager.h"
#include "game/match/pooling/pooling_manager.h"

COMPONENT(Ingame, SceneBase)

using enum eTEAMFLAG;

void Ingame::Created() {
  instance = this;
  auto points = [this](const char* name) {
    std::vector<Ref<Object>> all;
    if (Ref<Object> of = object().Find(name)) all.assign(of->Children().begin(), of->Children().end());
    return all;
  };
  IndividualSpawnPosition = points("IndividualSpawnPosition");
  RedTeamSpawnPosition = points("RedTeamSpawnPosition");
  BlueTeamSpawnPosition = points("BlueTeamSpawnPosition");
}
bool Ingame::IsCaptain() { return Util::IsCaptain(UserInfo::GameID); }
void Ingame::Started() {
  if (!LoadSceneManager::instance) StandaloneMap::Begin();
}

void Ingame::Initialize(eSceneType) {
  GameRoomData& room = UserInfo::Room();
  room.isObserverUI = false;
  Util::CurrentGameMode = room.room_type;
  isIndividualMode = IsIndividual(Util::CurrentGameMode);
  CountForVictory = room.condition;
  if (isIndividualMode) TeamInfo = {{INDIVIDUAL, {}}};
  else {
    TeamInfo = {{REDTEAM, {}}, {BLUETEAM, {}}};
    TeamPlayInfo = {{REDTEAM, 0}, {BLUETEAM, 0}};
  }
  AllowActions(false);
  InGameObject::DeathBlock = false;
  GameNet::Instance()->UDP.Disconnect();  // drops late messages of the previous match
  Network_Ingame::SetLoopback(Util::IsTraining());
  Character::MyPlayer = nullptr;
  analytics.ReportEntry();
  UIManager::GetUI<InGameUI>(true);  // characters fill its panels while it is hidden
  Listen();
  entry.SendRequest();
  Run(CreateMatch());
}

Routine Ingame::CreateMatch() {
  Steps steps = PreloadMatch();
  for (auto& step : players.CreateAll()) steps.push_back(std::move(step));
  if (!co_await RunSteps(std::move(steps))) co_return;
  OpenUI();
  Begin();
}
void Ingame::Begin() {
  if (!Character::MyPlayer) return LoseMatch();
  if (Util::IsTraining())
    Training::Create(Tutorial::IsTutorial() ? Training::targets : CountForVictory, IndividualSpawnPosition);
  MissionManager::Begin(*this);
  entry.CharactersCreated();
}

void Ingame::OpenUI() {
  UIManager::OpenUI<InGameUI>();
  OpenNoticeUI(Texts::pleaseWait, Texts::waitingForOthers);  // until the match begins
  UIManager::CloseUI<LoadingUI>();
  InGameUI& hud = *InGameUI::instance;
  hud.weaponInfoUI->SetModeInit(Util::CurrentGameMode);
  hud.miniScoreUI->InitMiniScore(Util::CurrentGameMode, CountForVictory, TimeLimitSeconds(Util::CurrentGameMode));
  players.UpdateRanks();
}

// Handles the turning points of the match.
void Ingame::Listen() {
  InGameReceive::DediServerConnectSuccessEvent.Add(this, [this](uint16_t user) { entry.Entered(user); });
  InGameReceive::GameStartEvent.Add(this, [this] { entry.Start(); });
  InGameReceive::IntrusionWaitEvent.Add(this, [this] { entry.WaitForNextRound(); });
  InGameReceive::TimerStartEvent.Add(this, [this](float time) {
    if (!end.HasEnded()) InGameUI::instance->miniScoreUI->StartTimeUI(time);
  });

  InGameReceive::IntrusionPlayerEvent.Add(this, [this](uint16_t user) { players.JoinLate(user); });
  InGameReceive::ExitPlayerEvent.Add(this, [this](Character& player) { players.Remove(player); });

  InGameReceive::KillEvent.Add(this, [this](uint16_t killer, uint16_t dead, const std::string& weapon, int kills) {
    rounds.Kill(killer, dead, weapon, kills);
  });
  InGameReceive::RoundEndEvent.Add(this, [this](eTEAMFLAG winner) { rounds.End(winner); });
  InGameReceive::GameRoundStartEvent.Add(this, [this] { rounds.Start(); });
  InGameReceive::RefreshTeamWinInfoEvent.Add(this, [this](int blue, int red) { rounds.SetScores(blue, red); });
  InGameReceive::RefreshKillInfoEvent.Add(this, [this] { players.UpdateRanks(); });
  InGameReceive::GameStopEvent.Add(this, [this] { end.Stop(); });

  OptionUI::leaveRequested.Add(this, [this] {
    analytics.ReportExit();
    LeaveMatch();
  });
  Character::died.Add(this, [](Character& player) {
    if (player.IsMine) MissionManager::DeathDuringMission();
    if (Util::IsTraining()) Training::Died(player);
  });
  Character::revived.Add(this, [this](Character&) { players.UpdateRanks(); });

  InGameReceive::MissionObjectInstallEvent.Add(this, MissionManager::Planted);
  InGameReceive::MissionObjectDismantlingEvent.Add(this, MissionManager::Defused);
  InGameReceive::MissionObjectExplosionEvent.Add(this, MissionManager::Exploded);
  InGameReceive::MissionObjectEscapeEvent.Add(this, MissionManager::Escaped);
  InGameReceive::MissionObjectPlunderResultEvent.Add(this, MissionManager::Delivered);
  InGameReceive::MissionObjectPlunderRunEvent.Add(this, MissionManager::Run);
}

void Ingame::Frame() {
  sincePing += float(Time::frame);
  if (!InGameSend::ReadyToSend) return;
  MissionManager::Update();
  if (sincePing <= 1) return;
  GameNet::Instance()->UDP.SendPing(Pack(PlayLatencyReq{}));
  sincePing = 0;
}
void Ingame::Destroyed() {
  Util::CurrentGameMode = EGameModeType::INVALID_MODE_TYPE;
  MissionManager::End();
  Util::HideMouse(false);
}
