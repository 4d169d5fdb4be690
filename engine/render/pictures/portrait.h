#pragma once
#include "engine/assets/markup.h"
#include "engine/render/models/model.h"
#include "pixels.h"

namespace engine {

// A picture taken of a model, or of several that belong together, before nothing, in its own light.
struct Portrait {
  explicit Portrait(const Element& e);
  Pixels Take(glm::ivec2 size) const;

  using Models = std::vector<Asset<Model>>;
  Models fills, around;  // in place of those that it names

 private:
  std::vector<std::string> fillsByName, aroundByName;  // what fills the picture, and what is cut off at its edges
  glm::vec3 turn;                                      // in degrees; it looks to the right
  float zoom;
  float fade;  // so much of its height fades out, down to the lower edge
  bool white;  // only its outline counts
};

}  // namespace engine
