#pragma once
#include "engine/core/steps.h"
#include "game/ground/data/singleton.h"
#include "game/ground/scenes/scene_type.h"

struct LoadingUI;

// The first component of a scene; told where the player came from.
struct SceneBase : Component {
  virtual void Initialize(eSceneType from) { (void)from; }

 protected:
  // What the scene and its first picture need, behind the loading screen, which would stand still if all came in one
  // frame. False: the player has left meanwhile.
  static RoutineOf<bool> Make(Steps steps);
};

// The only way from one scene to another.
struct LoadSceneManager : Component {
  static Ref<LoadSceneManager> instance;
  eSceneType preScene = eSceneType::Title, currentScene = eSceneType::Title;
  Ref<::LoadingUI> LoadingUI;
  bool isChanging = false;
  static inline bool tutorialCheck = false;  // the tutorial's match begins or runs, in a room that is not shown
  static inline Event<> leaving;             // a scene, with all that was made for it

  void LoadScene(eSceneType scene, Steps meanwhile = {});  // what the next scene needs, while there is time
  void Created() override;

 private:
  Routine Change(eSceneType scene, Steps meanwhile);
  void ShowLoadingScreen(eSceneType scene);
  void Fail();  // there is no such scene
  bool titleNext = false;
};
