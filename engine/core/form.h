#pragma once
#include <glm/glm.hpp>
#include <vector>

namespace engine {

// A component that gives its object a form: a model. Physics can take it over.
struct Form {
  // Three corners each, in metres, as the object sees them. (b - a) x (c - a) leads outwards.
  virtual std::vector<glm::vec3> Triangles() const = 0;

 protected:
  ~Form() = default;
};

}  // namespace engine
