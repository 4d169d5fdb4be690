#include "game/match/ingame.h"

#include "game/frame/pooling_manager.h"
#include "game/frame/user_info.h"
#include "game/hud/in_game_ui.h"
#include "game/ui/ui_manager.h"

COMPONENT(Ingame, SceneBase)

void Ingame::Initialize(eSceneType) {
  if (UserInfo::Room().isKicked) return LoadSceneManager::instance->LoadScene(eSceneType::Lobby);
  PoolingManager::PreLoad();
  UIManager::OpenUI<InGameUI>();
}
