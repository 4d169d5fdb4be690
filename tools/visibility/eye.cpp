#include "eye.h"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/render/models/model_batch.h"

using namespace engine;

Eye::Eye(const Model& map) : detailRadius(map.detailRadius) {
  for (size_t level = 0; level < Model::Shadow; ++level) {
    const ModelMesh& mesh = map.levels[level];
    const auto first = uint32_t(positions.size() / 3);
    for (size_t i = 0; i < mesh.indices.size(); ++i) positions.push_back(map.PositionOf(mesh.VertexAt(i)));
    for (const auto& chunk : mesh.chunks) parts.push_back({chunk, first + chunk.first / 3, Model::Level(level)});
  }
}

void Eye::Look(glm::vec3 from, std::optional<Model::Level> level, std::vector<char>& seen) {
  constexpr float pixels = 430;  // size of 1 m at a distance of 1 m
  constexpr glm::vec3 directions[] = {{1, 0, 0}, {-1, 0, 0}, {0, 1, 0}, {0, -1, 0}, {0, 0, 1}, {0, 0, -1}};
  const glm::mat4 square = glm::perspectiveLH_NO(glm::radians(90.f), 1.f, .02f, 500.f);
  const Frustum detail(square, from, pixels);
  near.clear();
  for (const Part& part : parts)
    if (!part.chunk.LooksAway(from) && level.value_or(detail.LevelOf(part.chunk.cell, detailRadius)) == part.level)
      near.emplace_back(glm::distance(from, part.chunk.bounds.centre), &part);
  std::sort(near.begin(), near.end());
  for (glm::vec3 direction : directions) {
    const glm::mat4 viewProjection =
        square * glm::lookAtLH(from, from + direction, direction.y == 0 ? glm::vec3(0, 1, 0) : glm::vec3(0, 0, 1));
    const Frustum view(viewProjection, from, pixels);
    picture.Begin(viewProjection, from);
    for (auto [distance, part] : near) {
      if (!view.Sees(part->chunk.bounds) || picture.Hides(part->chunk.bounds)) continue;
      picture.NumberFrom(part->first);
      picture.Add({&positions[part->first * size_t(3)], part->chunk.count}, glm::mat4(1));
    }
    for (uint32_t triangle : picture.NearestTriangles())
      if (triangle != OcclusionBuffer::nothing) seen[triangle] = 1;
  }
}
