#include "scenes.h"

#include <limits>

#include "clock.h"
#include "engine/assets/template.h"
#include "engine/render/gl/window.h"
#include "engine/render/models/still_map.h"
#include "engine/render/pictures/picture.h"

namespace engine {
constexpr double secondsPerFrame = .006;  // for loading

struct SceneLoad::Work : std::enable_shared_from_this<Work> {
  std::string name;
  std::shared_ptr<Template> source;
  std::unique_ptr<Template::IncrementalBuild> making;
  Object* scene = nullptr;  // owned until it is shown
  bool waitsForMap = true;  // false = ready earlier, but its first frame may have to wait for the map
  enum class Step { Waiting, Reading, Making, Joining, Ready } step = Step::Waiting;

  ~Work() {
    if (scene) World::Destroy(scene);
  }
  void Advance() {  // one step per frame, so that the progress becomes visible
    switch (step) {
      case Step::Waiting:
        step = Step::Reading;
        break;
      case Step::Reading:
        source = Template::Load("scenes/" + name);
        if (!source && ContentErrors::IsFirstReport("scenes/" + name))
          ContentErrors::Add("scenes/" + name, 0, "scene not found");
        if (source) making = std::make_unique<Template::IncrementalBuild>(source);
        step = Step::Making;
        break;
      case Step::Making:
        // In step mode the number of frames must not depend on the machine.
        if (making) making->Continue(Clock::IsInSteps() ? std::numeric_limits<double>::max() : secondsPerFrame);
        if (making && making->Progress() < 1) break;
        scene = making ? making->Take() : new Object(name);  // empty if missing, so that nothing waits forever
        making = nullptr;
        scene->name = name;
        step = Step::Joining;
        break;
      case Step::Joining:
        // Another thread merges the map's static models meanwhile. Without a window, that is postponed.
        if (Ref<StillMap> map = scene->GetInDescendants<StillMap>()) {
          if (!Window::IsOpen()) map->TakeParts();
          else if (!map->Prepare(!waitsForMap ? 0 : Clock::IsInSteps() ? 60 : secondsPerFrame) && waitsForMap) break;
        }
        step = Step::Ready;
        return;
      case Step::Ready:
        return;
    }
    World::AtFrameEnd([self = weak_from_this()] {
      if (auto work = self.lock()) work->Advance();
    });
  }
};

bool SceneLoad::Ready() const { return work && work->step == Work::Step::Ready; }
bool SceneLoad::IsMissing() const { return Ready() && !work->source; }
float SceneLoad::Progress() const {
  if (!work) return 0;
  const float part = work->making ? work->making->Progress() : 0;
  return (float(work->step) + part) / float(Work::Step::Ready);
}
void SceneLoad::Activate() {
  if (!Ready() || !work->scene) return;
  World::ChangeScene([scene = std::exchange(work->scene, nullptr)] {
    AssetCache::DropUnused();
    Picture::DropUnused();
    return scene;
  });
}

SceneLoad Scenes::LoadInBackground(const std::string& name) {
  SceneLoad load;
  load.work = std::make_shared<SceneLoad::Work>();
  load.work->name = name;
  load.work->Advance();
  return load;
}
void Scenes::Show(const std::string& name) {
  SceneLoad load = LoadInBackground(name);
  load.work->waitsForMap = false;  // its moving objects are created meanwhile
  while (!load.Ready()) load.work->Advance();
  load.Activate();
}
}  // namespace engine
