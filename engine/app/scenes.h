#pragma once
#include <memory>
#include <string>

namespace engine {
class Object;

// A scene that is being made beside the one that is shown: a bit of it in each frame.
class SceneLoad {
 public:
  bool Ready() const;
  bool IsMissing() const;  // once it is ready: there is no such scene, and an empty one takes its place
  float Progress() const;  // 0 to 1
  void Activate();         // it takes the old scene's place at the end of this frame; once, and only when it is ready

 private:
  friend struct Scenes;
  struct Work;
  std::shared_ptr<Work> work;
};

// Scenes are templates: content/scenes/NAME.xml. The shown one is World::Scene(), which bears that name.
struct Scenes {
  static SceneLoad LoadInBackground(const std::string& name);
  static void Show(const std::string& name);  // at the end of this frame, however long it takes
};

}  // namespace engine
