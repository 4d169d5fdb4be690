#include "game/lobby/tutorial/tutorial.h"

#include <algorithm>

#include "engine/app/preferences.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "messages/lobby.h"

static std::string Finished() { return "TutorialFinished_" + UserInfo::User().platform_id; }

void Tutorial::Begin(int stage, bool isNewcomer) {
  if (isNewcomer) Preferences::Delete(Finished());
  const bool isOver = stage >= int(Tutorial_Type::Release) || Preferences::Int(Finished());
  tutorial_Type = isOver ? Tutorial_Type::Release : std::max(Tutorial_Type::StartTutorial, Tutorial_Type(stage));
}
void Tutorial::GoTo(Tutorial_Type stage) {
  tutorial_Type = stage;
  ServerPacketTutorialNextStage(stage);
  if (IsTutorial()) return;
  Preferences::SetInt(Finished(), 1);
  Preferences::Save();
}
void Tutorial::ServerPacketNextStage() {
  if (IsTutorial()) GoTo(Tutorial_Type(int(tutorial_Type) + 1));
}
void Tutorial::ServerPacketTutorialNextStage(Tutorial_Type stage) { Send(PlatformTutorialUpdateReq{int32_t(stage)}); }
void Tutorial::ServerPacketEmblem() { Send(PlatformTutorialEmblemCompleteReq{}); }
void Tutorial::ServerPacketTitle() { Send(PlatformTutorialTitleCompleteReq{}); }
void Tutorial::ServerPacketReward() { Send(PlatformTutorialRewardReq{}); }
