#pragma once
#include "engine/core/steps.h"
#include "game/common/data/singleton.h"
#include "game/common/scenes/scene_type.h"

struct LoadingUI;

// The first component of a scene; learns which scene the player came from.
struct SceneBase : Component {
  virtual void Initialize(eSceneType from) { (void)from; }

 protected:
  // Runs the steps that prepare the scene and its first frame, spread over several frames so that the loading screen
  // keeps moving. Returns false if the player has left meanwhile.
  static RoutineOf<bool> RunSteps(Steps steps);
};

// The only way to change scenes.
struct LoadSceneManager : Component {
  static Ref<LoadSceneManager> instance;
  eSceneType preScene = eSceneType::Title, currentScene = eSceneType::Title;
  Ref<::LoadingUI> LoadingUI;
  bool isChanging = false;
  static inline bool tutorialCheck = false;  // the tutorial's match is starting or running, in a hidden room
  static inline Event<> leaving;  // the current scene and everything created for it are about to be destroyed

  void LoadScene(eSceneType scene, Steps meanwhile = {});  // `meanwhile` runs while the scene loads
  void Created() override;

 private:
  Routine Change(eSceneType scene, Steps meanwhile);
  void ShowLoadingScreen(eSceneType scene);
  void Fail();  // the scene is missing
  bool titleNext = false;
};
