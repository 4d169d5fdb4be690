#pragma once
#include <glm/glm.hpp>
#include <vector>

namespace engine {

// Keeps apart what is written over the scene: whatever would cover another one goes above it.
class Apart {
 public:
  void Begin() { taken.clear(); }
  bool IsFree(glm::vec2 middle, glm::vec2 size) const;
  void Take(glm::vec2 middle, glm::vec2 size) { taken.push_back({middle, size}); }
  // Takes a place for a box around `middle`, and says how far up that lies from there.
  float Lift(glm::vec2 middle, glm::vec2 size);

 private:
  struct Taken {
    glm::vec2 middle, size;
    bool Covers(glm::vec2 other, glm::vec2 otherSize) const;
  };
  std::vector<Taken> taken;
};

}  // namespace engine
