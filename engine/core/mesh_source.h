#pragma once
#include <glm/glm.hpp>
#include <memory>
#include <vector>

namespace engine {

// A component that has triangles, such as a model. Physics can build a mesh collider from them.
struct MeshSource {
  // Three positions per triangle, in metres in the object's space. (b - a) x (c - a) points outwards.
  virtual std::vector<glm::vec3> Triangles() const = 0;
  // Identifies the triangles: sources that return the same pointer have the same ones. Null = not shared.
  virtual std::shared_ptr<const void> MeshKey() const { return {}; }

 protected:
  ~MeshSource() = default;
};

}  // namespace engine
