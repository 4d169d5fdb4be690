#pragma once
#include <string>

namespace engine {

// Shows a single scene, model or screen to its author, with a camera and a light if it has none.
struct Showroom {
  static bool Has(const std::string& name);
  static void Open(const std::string& name);  // a scene, or the path of any other template: "UI/Lobby/LoginUI"
};

}  // namespace engine
