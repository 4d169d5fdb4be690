#include "game/data/game_optione.h"
#include "game/inventory/entry_sweeps.h"
#include "game/lobby/lobby_main_ui.h"
#include "game/scenes/load_scene_manager.h"
#include "game/ui/ui_manager.h"

// The first component of the lobby's scene.
struct Lobby : SceneBase {
  void Initialize(eSceneType from) override {
    Game_Optione::DoGameSound(Game_Optione::gameSoundValue);
    Game_Optione::DoTexture_Filter_Quilty();
    RemoveTimeleftZeroItem();
    if (from != eSceneType::Lobby) Run(OpenHome());
    if (Ref<Object> music = World::Find("BGMTitle")) World::Destroy(music.get());
    if (auto music = Template::Load("NoBundle/BGMLobby")) music->Make();
    Game_Optione::DoLobbysound();
  }

 private:
  // Behind the loading screen, which would stand still if the character came in one frame.
  Routine OpenHome() {
    ShareOfFrame share;
    for (Steps steps = Lobby_MainUI::MakeCharacter(); !steps.empty(); steps.pop_front()) {
      steps.front()();
      co_await share;
      if (LoadSceneManager::instance->isChanging) co_return;  // he has left meanwhile
    }
    UIManager::OpenUI<Lobby_MainUI>();
  }
};
COMPONENT(Lobby, SceneBase)
