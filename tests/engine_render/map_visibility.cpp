/*
 * Checks two things that are worked out for a map in advance: which pieces can be seen from a view
 * cell, and which triangles the sun reaches. The first is written to a string, read back for the
 * same map and asked for positions inside and outside the cells. The second is compared with a
 * small scene whose shadows can be worked out by hand.
 */
#include "engine/render/models/map_visibility.h"

#include <gtest/gtest.h>

#include "engine/render/models/map_sunlight.h"

using namespace engine;

namespace {
// Two triangles on the ground, ten metres apart, each in its own chunk.
Model TwoPieces() {
  Model map;
  for (size_t level = 0; level < Model::Shadow; ++level) {
    ModelMesh& mesh = map.levels[level];
    for (int16_t x : {int16_t(0), int16_t(10)}) {
      const auto first = uint32_t(mesh.indices.size());
      for (glm::ivec2 at : {glm::ivec2(0, 0), {0, 1}, {1, 0}}) {
        mesh.indices.push_back(uint32_t(mesh.vertices.size()));
        mesh.vertices.push_back({.position = {int16_t(x + at.x), 0, int16_t(at.y)}});
      }
      mesh.chunks.push_back({.first = first, .count = 3});
    }
  }
  return map;
}
}  // namespace

TEST(MapVisibility, EachViewCellHasItsVisiblePieces) {
  Model map = TwoPieces();
  const std::vector<glm::ivec3> viewCells = {{0, 0, 0}, {-1, 0, 0}};
  // From the first view cell only the second piece is visible, at the lowest level of detail. From the other one
  // nothing is.
  const std::string file = MapVisibility::Serialise(map, viewCells, {{0, 0, 0, 0, 0, 1}, {0, 0, 0, 0, 0, 0}});
  const auto visibility = MapVisibility::Read(map, file);
  ASSERT_TRUE(visibility);
  const ModelTriangles& near = visibility->VisibleFrom({1, 1, 1}, map, Model::Near);
  // These are the second piece's own indices into the vertices of the map, which are not
  // renumbered.
  EXPECT_EQ(near.indices, (std::vector<uint32_t>{3, 4, 5}));
  ASSERT_EQ(near.chunks.size(), 1u);
  // The chunk began at index 3 in the map, but here it counts from the start of the shorter list.
  EXPECT_EQ(near.chunks[0].first, 0u);
  // Negative positions must be rounded down to cell -1. Rounding towards zero would give the first
  // cell, where a piece is visible.
  EXPECT_TRUE(visibility->VisibleFrom({-1, 1, 1}, map, Model::Far).indices.empty());
  EXPECT_EQ(visibility->VisibleFrom({50, 1, 1}, map, Model::Near).indices.size(), 6u)
      << "everything is visible outside the view cells";

  EXPECT_FALSE(MapVisibility::Read(map, file.substr(0, file.size() - 3)));
  EXPECT_FALSE(MapVisibility::Read(map, file.substr(0, 9)));
  // A single moved corner is enough to make the stored result unusable.
  map.levels[0].vertices[0].position[0] = 700;
  EXPECT_FALSE(MapVisibility::Read(map, file)) << "it was made for another map";
}

TEST(MapSun, FindsFullyLitAndFullyShadedTriangles) {
  Model map;
  map.unit = .01f;
  map.radius = 20;
  map.bones.push_back({});
  map.usedBones.push_back(0);
  auto addSquare = [](ModelMesh& mesh, int x, int y, int side) {  // faces up; in metres
    const auto first = uint32_t(mesh.vertices.size());
    for (glm::ivec2 at : {glm::ivec2(0, 0), {0, 1}, {1, 1}, {1, 0}})
      mesh.vertices.push_back(
          {.position = {int16_t((x + at.x * side) * 100), int16_t(y * 100), int16_t(at.y * side * 100)},
           .normal = {0, 127, 0, 0}});
    for (uint32_t i : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(first + i);
  };
  for (ModelMesh& mesh : map.levels)
    for (int x : {-10, 0, 4, 10}) addSquare(mesh, x, 0, 2);
  // It spans x from -1 to 5 at a height of 3 metres. It is added to the shadow level alone, so the
  // triangles counted below are just those of the four squares.
  addSquare(map.levels[Model::Shadow], -1, 3, 6);  // a roof over the second square and half of the third
  FindSunlight(map, {0, 1, 0});
  const std::vector<Sunlight>& on = map.levels[Model::Near].triangleSunlight;
  using enum Sunlight;
  // Two triangles for each square. The third reaches from x = 4 to 6, so the roof's edge at 5
  // crosses both of its triangles.
  EXPECT_EQ(on, (std::vector{Full, Full, None, None, Some, Some, Full, Full}));
  // Boxes are given by their centre and half their size: the first one reaches from y = .1 to 1.9,
  // below the roof.
  const glm::vec3 half(.4f, .9f, .4f);
  EXPECT_TRUE(map.shade->Hides({{1, 1, 1}, half}));
  EXPECT_FALSE(map.shade->Hides({{1, 5, 1}, half})) << "on the roof";
  EXPECT_FALSE(map.shade->Hides({{5, 1, 1}, half})) << "only half of it is in the shade";
  EXPECT_FALSE(map.shade->Hides({{-9, 1, 1}, half}));
}
