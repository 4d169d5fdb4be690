#pragma once
#include <glm/glm.hpp>
#include <vector>

namespace engine {

// A bounding volume hierarchy of triangles, for raycasts. Used to calculate static light.
class RayTree {
 public:
  struct Triangle {
    glm::vec3 a, ab, ac;  // a vertex, and the vectors from there to the others
    uint32_t tag;
  };
  explicit RayTree(std::vector<Triangle> triangles);

  struct Hit {
    const Triangle* triangle = nullptr;  // null = nothing was hit
    float distance = 0;
    bool inside = false;  // a back face was hit: the ray started in a solid
  };
  Hit First(glm::vec3 from, glm::vec3 direction, float reach) const;
  Hit Nearest(glm::vec3 from, glm::vec3 direction, float reach) const;  // also hits close back faces, unlike First
  bool Any(glm::vec3 from, glm::vec3 direction, float reach) const;

 private:
  struct Node {
    glm::vec3 min, max;
    // Triangles of a leaf. In other nodes, count is 0 and `first` is the second child; the first child is the next
    // node.
    uint32_t first = 0, count = 0;
    int axis = 0;  // on which its children are divided
  };
  uint32_t Build(uint32_t first, uint32_t count);
  template <class F>
  void Traverse(glm::vec3 from, glm::vec3 direction, float& reach, F onHit) const;
  std::vector<Triangle> triangles;
  std::vector<Node> nodes;
};

}  // namespace engine
