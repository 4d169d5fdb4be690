#include "game/match/ingame.h"

#include "game/data/user_info.h"
#include "game/hud/in_game_ui.h"
#include "game/scenes/pooling_manager.h"
#include "game/ui/ui_manager.h"

COMPONENT(Ingame, SceneBase, IndividualSpawnPosition, RedTeamSpawnPosition, BlueTeamSpawnPosition)

void Ingame::Initialize(eSceneType) {
  if (UserInfo::Room().isKicked) return LoadSceneManager::instance->LoadScene(eSceneType::Lobby);
  PoolingManager::PreLoad();
  UIManager::OpenUI<InGameUI>();
}
