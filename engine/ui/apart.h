#pragma once
#include <glm/glm.hpp>
#include <vector>

namespace engine {

// Keeps apart what is written over the scene: whatever would cover another one goes above it.
class Apart {
 public:
  void Begin() { taken.clear(); }
  // Takes a place for a box around `middle`, and says how far up that lies from there.
  float Lift(glm::vec2 middle, glm::vec2 size);

 private:
  struct Taken {
    glm::vec2 middle, size;
  };
  std::vector<Taken> taken;
};

}  // namespace engine
