#include "game/lobby/tutorial.h"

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
