#include "game/common/scenes/load_scene_manager.h"

#include "engine/app/frame_budget.h"
#include "engine/app/scenes.h"
#include "engine/platform/platform.h"
#include "engine/render/gl/window.h"
#include "engine/render/scene/drawing.h"
#include "engine/ui/ui.h"
#include "game/common/data/texts.h"
#include "game/common/scenes/loading_ui.h"
#include "game/common/ui/button_sound.h"
#include "game/common/ui/message_boxes.h"

COMPONENT(SceneBase, Component)
COMPONENT(LoadSceneManager, Component)

Ref<LoadSceneManager> LoadSceneManager::instance;

RoutineOf<bool> SceneBase::RunSteps(Steps steps) {
  if (Window::IsOpen()) {
    for (auto& step : Drawing::PaintWarmUpSteps())
      steps.push_back(std::move(step));  // first, while the map may still be merging
    for (Steps (*firstUses)() : {Drawing::WarmUpSteps, Ui::WarmUpSteps})
      steps.push_back([&steps, firstUses] {
        for (auto& step : firstUses()) steps.push_back(std::move(step));
      });
  }
  FrameBudget share;
  for (; !steps.empty(); steps.pop_front()) {
    steps.front()();
    if (!UIManager::IsOpen<LoadingUI>()) continue;  // no need to spread the steps over frames
    co_await share;
    if (LoadSceneManager::instance->isChanging) co_return false;
  }
  Platform::ReleaseMemory();  // returns freed memory to the system; otherwise fragmentation grows from match to match
  co_return true;
}

void LoadSceneManager::Created() {
  if (instance) return World::Destroy(this);
  instance = this;
}

void LoadSceneManager::LoadScene(eSceneType scene, Steps meanwhile) {
  if (isChanging) {  // one at a time; the title is loaded afterwards
    titleNext = titleNext || scene == eSceneType::Title;
    return;
  }
  isChanging = true;
  titleNext = false;
  preScene = std::exchange(currentScene, scene);
  widgetSoundsEnabled = scene == eSceneType::Lobby;
  UIManager::DestroyAll();
  leaving();
  Run(Change(scene, std::move(meanwhile)));
}

Routine LoadSceneManager::Change(eSceneType scene, Steps meanwhile) {
  ShowLoadingScreen(scene);
  co_await NextFrame();

  SceneLoad load = Scenes::LoadInBackground(NameOf(scene));
  for (float fill = 0; fill < 1; co_await NextFrame()) {  // the bar fills up before the new scene appears
    if (!meanwhile.empty()) {
      meanwhile.front()();
      meanwhile.pop_front();
    }
    fill += ((load.Ready() ? 1.05f : load.Progress()) - fill) * std::min(1.f, float(Time::frame));
    LoadingUI->i_progress->SetFill(fill);
  }
  if (load.IsMissing()) co_return Fail();

  // The old scene kept running until now, and may have created screens and characters.
  UIManager::DestroyAll({ScreenOf<::LoadingUI>(), ScreenOf<TextUI>()});
  leaving();
  load.Activate();
  co_await Seconds(.1);

  isChanging = false;
  if (auto entry = World::Scene()->GetInDescendants<SceneBase>()) entry->Initialize(preScene);
  else Platform::ReleaseMemory();  // the other scenes do this in RunSteps
  if (titleNext && scene != eSceneType::Title) LoadScene(eSceneType::Title);
}
void LoadSceneManager::ShowLoadingScreen(eSceneType scene) {
  LoadingUI = UIManager::GetUI<::LoadingUI>(true);
  LoadingUI->ImageSetting(scene);
  LoadingUI->NoticeSetting(scene);
  UIManager::ShowUI<::LoadingUI>();
  CloseLoading();
}
void LoadSceneManager::Fail() {
  isChanging = false;
  OpenTextUI(Texts::notice, Texts::filesDamaged, TextUIType::Netwrok,
             [](bool) { instance->LoadScene(eSceneType::Title); });
}
