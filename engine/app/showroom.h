#pragma once
#include <string>

namespace engine {

// For whoever makes scenes, things and screens: shows one of them alone, with what it lacks to be seen.
struct Showroom {
  static void Open(const std::string& name);  // a scene, else any template of the content: "UI/Lobby/LoginUI"
};

}  // namespace engine
