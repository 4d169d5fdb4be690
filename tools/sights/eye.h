#pragma once
#include <optional>

#include "engine/render/models/cover.h"
#include "engine/render/models/model.h"

// Looks at a map from one place in all directions at once.
class Eye {
 public:
  explicit Eye(const engine::Model& map);
  // Marks what is seen: each triangle of all levels of detail, one level after the other. All of the map has that
  // level, or each part as much detail as players see from there.
  void Look(glm::vec3 from, std::optional<engine::Model::Level> level, std::vector<char>& seen);

 private:
  struct Part {
    engine::ModelTriangles::Chunk chunk;
    uint32_t first;  // of its triangles
    engine::Model::Level level;
  };
  std::vector<Part> parts;
  std::vector<std::pair<float, const Part*>> near;  // those that are drawn, and how far they are
  float detailRadius;
  std::vector<glm::vec3> corners;  // three of each triangle
  engine::Cover picture{{400, 400}};
};
