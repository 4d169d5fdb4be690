#include "game/tutorial/tutorial.h"

#include <algorithm>

#include "engine/app/preferences.h"
#include "game/bodies/character.h"
#include "game/data/user_info.h"
#include "game/hud/in_game_ui.h"
#include "game/messages/lobby.h"
#include "game/network/game_net.h"
#include "game/scenes/pooling_manager.h"
#include "game/tutorial/tutorial_manager.h"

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

// They stand all over the map.
static void LeadToTheNextTarget() {
  Ref<Character> next;
  float least = 1e9f;
  for (const Ref<Character>& one : PoolingManager::Character.GetList()) {
    if (!one->IsDummy || !one->Status.IsAlive()) continue;
    const float away = glm::distance(one->object().Position(), Character::MyPlayer->object().Position());
    if (away < least) least = away, next = one;
  }
  InGameUI::instance->goals->marks[0]->LeadTo(next ? &next->object() : nullptr, GoalMark::Target);
}
void Tutorial::BeginMatch() {
  if (!IsTutorial()) return;
  TargetDeath = 0;
  InGameUI::instance->miniScoreUI->InitMiniScore(EGameModeType::MODETYPE_TUTORIAL, targetsToHit, 0);
  LeadToTheNextTarget();
  UIManager::ShowUI<Tutorial_Manager>()->Tutorial_IngameInfo();
}
void Tutorial::TargetDown() {
  if (!IsTutorial()) return;
  InGameUI::instance->miniScoreUI->SetTutorialCount(++TargetDeath);
  LeadToTheNextTarget();
  if (TargetDeath == targetsToHit && tutorial_Type == Tutorial_Type::Ingame2)
    UIManager::ShowUI<Tutorial_Manager>()->IngameStageEnd();
}
