#pragma once
#include <glm/glm.hpp>
#include <vector>

namespace engine {

// Triangles in a tree of boxes, to ask what a ray meets first. For light that is worked out once.
class RayTree {
 public:
  struct Triangle {
    glm::vec3 a, ab, ac;  // a corner and the ways to the others
    uint32_t tag;
  };
  explicit RayTree(std::vector<Triangle> triangles);

  struct Hit {
    const Triangle* triangle = nullptr;  // none: nothing is in the way
    float distance = 0;
    bool inside = false;  // met from behind: the ray began in a solid
  };
  Hit First(glm::vec3 from, glm::vec3 way, float reach) const;
  Hit Nearest(glm::vec3 from, glm::vec3 way, float reach) const;  // simple forms that stand out count, too
  bool Any(glm::vec3 from, glm::vec3 way, float reach) const;

 private:
  struct Node {
    glm::vec3 least, most;
    uint32_t first = 0, count = 0;  // triangles, or else the second child; the first one follows
    int axis = 0;                   // along which its halves lie
  };
  uint32_t Build(uint32_t first, uint32_t count);
  template <class F>
  void Walk(glm::vec3 from, glm::vec3 way, float& reach, F each) const;
  std::vector<Triangle> triangles;
  std::vector<Node> nodes;
};

}  // namespace engine
