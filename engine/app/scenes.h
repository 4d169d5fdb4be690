#pragma once
#include <memory>
#include <string>

namespace engine {

// A scene that is loaded in the background, a little in each frame.
class SceneLoad {
 public:
  bool Ready() const;
  bool IsMissing() const;  // once ready: the scene doesn't exist, and an empty one replaces it
  float Progress() const;  // 0 to 1
  void Activate();         // replaces the current scene at the end of this frame; no-op unless ready

 private:
  friend struct Scenes;
  struct Work;
  std::shared_ptr<Work> work;
};

// Scenes are templates: content/scenes/NAME.xml. The current one is World::Scene(), an object of that name.
struct Scenes {
  static SceneLoad LoadInBackground(const std::string& name);
  // Loads the scene at once, however long it takes, and shows it at the end of this frame.
  static void Show(const std::string& name);
};

}  // namespace engine
