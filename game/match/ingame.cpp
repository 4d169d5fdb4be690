#include "game/match/ingame.h"

#include "game/data/user_info.h"
#include "game/hud/in_game_ui.h"
#include "game/match/walk_alone.h"
#include "game/scenes/pooling_manager.h"
#include "game/ui/ui_manager.h"

COMPONENT(Ingame, SceneBase)

void Ingame::Created() {
  Instance = this;
  auto places = [this](const char* name) {
    std::vector<Ref<Object>> all;
    if (Ref<Object> of = object().Find(name)) all.assign(of->Children().begin(), of->Children().end());
    return all;
  };
  IndividualSpawnPosition = places("IndividualSpawnPosition");
  RedTeamSpawnPosition = places("RedTeamSpawnPosition");
  BlueTeamSpawnPosition = places("BlueTeamSpawnPosition");
}
void Ingame::Started() {
  if (!LoadSceneManager::instance) WalkAlone::Begin();
}
void Ingame::Initialize(eSceneType) {
  if (UserInfo::Room().isKicked) return LoadSceneManager::instance->LoadScene(eSceneType::Lobby);
  PoolingManager::PreLoad();
  UIManager::OpenUI<InGameUI>();
}
