#include "game/frame/load_scene_manager.h"

#include "engine/app/scenes.h"
#include "game/ui/loading_ui.h"
#include "game/ui/message_boxes.h"

COMPONENT(SceneBase, Component)
COMPONENT(LoadSceneManager, Component)

Ref<LoadSceneManager> LoadSceneManager::instance;

void LoadSceneManager::Created() {
  if (!instance) instance = this;
}

void LoadSceneManager::LoadScene(eSceneType scene) {
  if (isChanging) {  // one at a time; the way to the title is taken afterwards
    titleNext = titleNext || scene == eSceneType::Title;
    return;
  }
  isChanging = true;
  preScene = std::exchange(currentScene, scene);
  UIManager::DestroyAll();
  Run(Load(scene));
}

Routine LoadSceneManager::Load(eSceneType scene) {
  LoadingUI = UIManager::GetUI<::LoadingUI>(true);
  LoadingUI->ImageSetting(scene);
  LoadingUI->NoticeSetting(scene);
  LoadingUI->OnOpen();
  CloseLoading();
  co_await NextFrame();

  SceneLoad load = Scenes::LoadInBackground(NameOf(scene));
  for (float fill = 0; fill < 1; co_await NextFrame()) {  // the bar runs full before the new scene is seen
    fill += ((load.Ready() ? 1.05f : load.Progress()) - fill) * std::min(1.f, float(Time::frame));
    LoadingUI->i_progress->SetFill(fill);
  }
  load.Activate();
  co_await Seconds(.1);

  isChanging = false;
  if (auto entry = World::FindComponent<SceneBase>()) entry->Initialize(preScene);
  if (std::exchange(titleNext, false) && scene != eSceneType::Title) LoadScene(eSceneType::Title);
}
