#include "game/lobby/tutorial.h"

#include "game/hud/in_game_ui.h"
#include "game/messages/lobby.h"
#include "game/network/game_net.h"

void Tutorial::ServerPacketNextStage() {
  if (!IsTutorial()) return;
  tutorial_Type = Tutorial_Type(int(tutorial_Type) + 1);
  ServerPacketTutorialNextStage(tutorial_Type);
}
void Tutorial::ServerPacketTutorialNextStage(Tutorial_Type stage) { Send(PlatformTutorialUpdateReq{int32_t(stage)}); }
void Tutorial::ServerPacketEmblem() { Send(PlatformTutorialEmblemCompleteReq{}); }
void Tutorial::ServerPacketTitle() { Send(PlatformTutorialTitleCompleteReq{}); }
void Tutorial::ServerPacketReward() { Send(PlatformTutorialRewardReq{}); }

void Tutorial::BeginMatch() {
  if (!IsTutorial()) return;
  TargetDeath = 0;
  InGameUI::instance->miniScoreUI->InitMiniScore(EGameModeType::MODETYPE_TUTORIAL, targetsToHit, 0);
}
void Tutorial::TargetDown() {
  if (!IsTutorial()) return;
  InGameUI::instance->miniScoreUI->SetTutorialCount(++TargetDeath);
  if (TargetDeath == targetsToHit && tutorial_Type == Tutorial_Type::Ingame2) ServerPacketNextStage();
}
