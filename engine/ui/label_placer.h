#pragma once
#include <glm/glm.hpp>
#include <vector>

namespace engine {

// Keeps texts over the scene from overlapping: a box that would cover another one moves up.
class LabelPlacer {
 public:
  void Begin() { taken.clear(); }
  bool IsFree(glm::vec2 centre, glm::vec2 size) const;
  void Take(glm::vec2 centre, glm::vec2 size) { taken.push_back({centre, size}); }
  // Reserves a place for a box and returns how far it had to move up.
  float Lift(glm::vec2 centre, glm::vec2 size);

 private:
  struct Taken {
    glm::vec2 centre, size;
    bool Covers(glm::vec2 other, glm::vec2 otherSize) const;
  };
  std::vector<Taken> taken;
};

}  // namespace engine
