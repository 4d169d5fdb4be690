#pragma once
#include <optional>

#include "engine/render/models/model.h"
#include "engine/render/models/occlusion_buffer.h"

// Finds the visible triangles of a map from one point, in all directions.
class Eye {
 public:
  explicit Eye(const engine::Model& map);
  // Marks the visible triangles; `seen` has those of all levels of detail, one level after the other. Without a level,
  // each part has the one that players would see from there.
  void Look(glm::vec3 from, std::optional<engine::Model::Level> level, std::vector<char>& seen);

 private:
  struct Part {
    engine::ModelTriangles::Chunk chunk;
    uint32_t first;  // triangle
    engine::Model::Level level;
  };
  std::vector<Part> parts;
  std::vector<std::pair<float, const Part*>> near;  // the parts to draw, by distance
  float detailRadius;
  std::vector<glm::vec3> positions;  // three per triangle
  engine::OcclusionBuffer picture{{400, 400}};
};
