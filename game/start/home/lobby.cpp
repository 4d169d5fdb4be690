#include "engine/render/gl/window.h"
#include "engine/render/pictures/view.h"
#include "engine/render/scene/camera.h"
#include "game/common/data/game_optione.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/inventory/unusable.h"
#include "game/lobby/shop/lobby_shop_ui.h"
#include "game/lobby/store/iap_manager.h"

struct Lobby_MainUI;

// The first component of the lobby's scene.
struct Lobby : SceneBase {
  void Initialize(eSceneType from) override {
    Game_Optione::DoGameSound(Game_Optione::gameSoundValue);
    Game_Optione::DoTexture_Filter_Quilty();
    RemoveTimeleftZeroItem();
    if (from == eSceneType::Title || !IAPManager::Instance()->IsInitialized()) IAPManager::Instance()->InitStoreIAP();
    if (from != eSceneType::Lobby) Run(OpenHome());
    if (Ref<Object> music = World::Find("BGMTitle")) World::Destroy(music.get());
    if (auto music = Template::Load("NoBundle/BGMLobby")) music->Make();
    Game_Optione::DoLobbysound();
  }

 private:
  Routine OpenHome() {
    Steps steps = LobbyCharacter::MakeCharacter();
    // Other screens show the character in a render target as large as the screen. Creating it when one of them opens
    // would delay that screen.
    if (Window::IsOpen()) {
      const Asset<Picture> view = UIManager::instance->characterCamera->Get<Camera>()->target;
      steps.push_back([view] { view->RegionFor({}); });  // allocates it, which alone takes as long as a frame
      steps.push_back([view] { PrepareView(*view); });
      // The shop is the largest screen, and the first that most players open.
      steps.push_back([] { UIManager::GetUI<LobbyShopUI>(true); });
      steps.push_back([] { UIManager::GetUI<LobbyShopUI>(true)->CapsuleShop->MakeBox(); });
    }
    if (!co_await RunSteps(std::move(steps))) co_return;
    UIManager::OpenUI(ScreenOf<Lobby_MainUI>());
  }
};
COMPONENT(Lobby, SceneBase)
