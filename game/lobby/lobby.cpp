#include "game/frame/load_scene_manager.h"
#include "game/lobby/lobby_main_ui.h"
#include "game/ui/ui_manager.h"

// The first component of the lobby's scene.
struct Lobby : SceneBase {
  void Initialize(eSceneType) override { UIManager::OpenUI<Lobby_MainUI>(); }
};
COMPONENT(Lobby, SceneBase)
