#pragma once
#include "engine/assets/markup.h"
#include "engine/render/models/model.h"
#include "pixels.h"

namespace engine {

// A rendered picture of one or more models, with its own light and without a background.
struct Portrait {
  explicit Portrait(const Element& e);
  Pixels Take(glm::ivec2 size) const;

  using Models = std::vector<Asset<Model>>;
  Models fills, around;  // replace the models named in the file

 private:
  std::vector<std::string> fillsByName, aroundByName;  // fill the picture; may be cropped at its edges
  glm::vec3 turn;                                      // in degrees; faces right by default
  float zoom;
  float fade;       // fraction of the height that fades out towards the bottom
  float softEdges;  // fraction of the picture that fades out towards each edge
  bool white;       // a white silhouette
};

}  // namespace engine
