#include "scenes.h"

#include "engine/assets/template.h"

namespace engine {

struct SceneLoad::Work : std::enable_shared_from_this<Work> {
  std::string name;
  std::shared_ptr<Template> source;
  Object* scene = nullptr;  // ours until it is shown
  enum class Step { Waiting, Reading, Making, Ready } step = Step::Waiting;

  ~Work() {
    if (scene) World::Destroy(scene);
  }
  void Go() {  // one step: the frame after each of them shows how far it has come
    switch (step) {
      case Step::Waiting:
        step = Step::Reading;
        break;
      case Step::Reading:
        source = Template::Load("scenes/" + name);
        if (!source && ContentErrors::IsNews("scenes/" + name)) ContentErrors::Add("scenes/" + name, 0, "there is no such scene");
        step = Step::Making;
        break;
      case Step::Making:
        scene = source ? source->MakeDetached() : new Object(name);  // an empty one, so that nobody waits for ever
        scene->name = name;
        step = Step::Ready;
        return;
      case Step::Ready:
        return;
    }
    World::AtFrameEnd([self = weak_from_this()] {
      if (auto work = self.lock()) work->Go();
    });
  }
};

bool SceneLoad::Ready() const { return work && work->step == Work::Step::Ready; }
bool SceneLoad::IsMissing() const { return Ready() && !work->source; }
float SceneLoad::Progress() const { return work ? float(work->step) / float(Work::Step::Ready) : 0; }
void SceneLoad::Activate() {
  if (!Ready() || !work->scene) return;
  World::ChangeScene([scene = std::exchange(work->scene, nullptr)] {
    AssetCache::DropUnused();
    return scene;
  });
}

SceneLoad Scenes::LoadInBackground(const std::string& name) {
  SceneLoad load;
  load.work = std::make_shared<SceneLoad::Work>();
  load.work->name = name;
  load.work->Go();
  return load;
}
void Scenes::Show(const std::string& name) {
  SceneLoad load = LoadInBackground(name);
  while (!load.Ready()) load.work->Go();
  load.Activate();
}
}  // namespace engine
