#pragma once
#include <glm/glm.hpp>
#include <memory>
#include <vector>

namespace engine {

// A component that has triangles: a model. Physics can make a collider of them.
struct MeshSource {
  // Three corners each, in metres, as the object sees them. (b - a) x (c - a) leads outwards.
  virtual std::vector<glm::vec3> Triangles() const = 0;
  virtual std::shared_ptr<const void> Form() const { return {}; }  // one and the same: so are the triangles

 protected:
  ~MeshSource() = default;
};

}  // namespace engine
