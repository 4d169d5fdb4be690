/*
 * Checks that map triangles keep their shape and light when they are simplified, that they are
 * split at the borders of map cells, and that packed lists survive neither damage nor shortening
 * unnoticed. The ground is a grid with holes, built without shared corners. After simplifying it
 * is sampled point by point, so the result may have any triangles as long as they cover the same
 * area once.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>

#include "engine/render/models/packed_lists.h"
#include "engine/render/models/simplify_triangles.h"

using namespace engine;

namespace {
using Vertex = MapTriangles::Vertex;
constexpr int side = 16;  // of the ground, in half metres

// The ground has holes and is lit from one side.
bool IsGround(int x, int z) { return (x * 7 + z * 5) % 23 && !(x > 9 && z > 11); }
// The factor copies one byte into three channels: at x = 2 it is 68, or 0x44, which gives
// 0x444444. At the far end, x = 8, it is 188, so no channel overflows into the next. The curve
// cannot be matched exactly by large triangles.
uint32_t LightAt(float x) { return uint32_t(60 + x * x * 2) * 0x10101; }

MapTriangles Ground() {
  MapTriangles triangles;
  triangles.surfaces.push_back({.colour = glm::vec3(.5f)});
  auto vertex = [&](int x, int z) {
    return Vertex{{float(x) / 2, 0, float(z) / 2}, {0, 1, 0}, 0, LightAt(float(x) / 2), {0, 0}};
  };
  for (int x = 0; x < side; ++x)
    for (int z = 0; z < side; ++z)
      if (IsGround(x, z))
        for (const auto& [a, b, c] : {std::array{vertex(x, z), vertex(x, z + 1), vertex(x + 1, z + 1)},
                                      std::array{vertex(x, z), vertex(x + 1, z + 1), vertex(x + 1, z)}})
          triangles.vertices.insert(triangles.vertices.end(), {a, b, c});
  return triangles;
}

// Number of triangles at that point, and their light.
int TrianglesAt(const MapTriangles& triangles, glm::vec3 p, float& light) {
  int count = 0;
  for (size_t i = 0; i < triangles.vertices.size(); i += 3) {
    const Vertex* c = &triangles.vertices[i];
    // Twice the signed area seen from above. Dividing by the whole triangle's value cancels the
    // sign, so the winding does not matter.
    auto area = [](glm::vec3 a, glm::vec3 b, glm::vec3 d) { return glm::cross(b - a, d - a).y; };
    const float whole = area(c[0].position, c[1].position, c[2].position),
                u = area(p, c[1].position, c[2].position) / whole, v = area(c[0].position, p, c[2].position) / whole;
    // The two weights and their rest must all be positive inside the triangle. At the first corner
    // u is 1 and the others are 0.
    if (u < 0 || v < 0 || u + v > 1) continue;
    ++count;
    light = float(c[0].light & 255) * u + float(c[1].light & 255) * v + float(c[2].light & 255) * (1 - u - v);
  }
  return count;
}
}  // namespace

TEST(MapTriangles, KeepGroundAndLightWhenSimplified) {
  MapTriangles triangles = Ground();
  const size_t before = triangles.Count();
  SimplifyTriangles(triangles, .03f, 6);
  EXPECT_LT(triangles.Count(), before / 2);
  for (int x = 0; x < side; ++x)
    for (int z = 0; z < side; ++z)
      for (glm::vec2 part : {glm::vec2(.3f, .61f), {.72f, .37f}}) {
        const glm::vec3 p((float(x) + part.x) / 2, 0, (float(z) + part.y) / 2);
        float light = 0;
        // Exactly one triangle on the ground and none in a hole, so overlaps are noticed as well
        // as gaps.
        EXPECT_EQ(TrianglesAt(triangles, p, light), IsGround(x, z)) << p.x << " " << p.z;
        if (IsGround(x, z)) EXPECT_NEAR(light, float(LightAt(p.x) & 255), 12) << p.x << " " << p.z;
      }
}

// Neighbouring cells may have different levels of detail, so a triangle that reaches into the next one would leave a
// slit.
TEST(MapTriangles, StayInTheirCells) {
  const glm::vec3 normal(0, 0, 1);
  for (int sides : {8, 14, 20}) {  // a round sign in the middle of the border
    MapTriangles sign;
    auto vertex = [&](int i) {
      // The turn of about 9 degrees keeps the corners off the border, so that the sides really
      // cross it.
      const float angle = float(i) / float(sides) * glm::radians(360.f) + .157f;
      return Vertex{{mapCellSide + 2.5f * std::sin(angle), 5 + 2.5f * std::cos(angle), 1}, normal, 0};
    };
    for (int i = 0; i < sides; ++i)
      sign.vertices.insert(sign.vertices.end(), {Vertex{{mapCellSide, 5, 1}, normal, 0}, vertex(i + 1), vertex(i)});
    SplitAtCells(sign);
    for (const Vertex& c : sign.vertices)
      EXPECT_NEAR(c.position.x, (float(c.cell.x) + .5f) * mapCellSide, 4.2f) << sides;
  }
  // Walls overlap a little. Narrow strips would not be lit like the rest.
  const Vertex low{{-.07f, 0, 1}, normal, 0}, right{{8.07f, 0, 1}, normal, 0}, high{{8.07f, 5, 1}, normal, 0};
  MapTriangles wall;
  wall.vertices = {low, high, right};
  SplitAtCells(wall);
  // The wall reaches 7 centimetres past x = 0, too little to be cut off as a piece of its own.
  EXPECT_EQ(wall.Count(), 1u);
}

TEST(CachedMap, IsReadCompletelyOrNotAtAll) {
  const std::vector<uint32_t> numbers = {7, 8, 9, 70000, 3}, none;
  const std::vector<glm::vec3> points = {{1, 2, 3}, {-4, .5f, 1e6f}};
  // The two heights are 64000 apart, more than a signed 16 bit number can hold, and other fields
  // are near their limits too.
  const std::vector<ModelVertex> vertices = {{{-5, 32000, 7}, 1, 2, {3, -4, 5, 6}, {7, 8, 9, 250}},
                                             {{300, -32000, 7}, 255, 0, {-127, 0, 0, 9}, {1, 0, 0, 0}}};
  ListWriter writer;
  writer(vertices);
  writer(numbers);
  writer(none);
  writer(points);
  const std::string packed = writer.Packed();
  // Flips each bit in turn. The list has to be refused or be unchanged as far as it goes.
  for (size_t i = 0; i < packed.size() * 8; ++i) {
    std::string damaged = packed;
    damaged[i / 8] ^= char(1 << i % 8);
    ListReader reader(damaged);
    std::vector<ModelVertex> d;
    reader(d);  // a few bits mean nothing
    EXPECT_TRUE(d.empty() || !std::memcmp(d.data(), vertices.data(), sizeof(ModelVertex) * d.size())) << "bit " << i;
  }
  for (size_t size = 0; size <= packed.size(); ++size) {
    ListReader reader(std::string_view(packed).substr(0, size));
    std::vector<ModelVertex> d;
    std::vector<uint32_t> a, b;
    std::vector<glm::vec3> c;
    // The lists must be read in the order in which they were written, and whether the data was
    // whole is asked after the last one.
    reader(d);
    reader(a);
    reader(b);
    reader(c);
    EXPECT_EQ(reader.IsWhole(), size == packed.size()) << size;
    if (!reader.IsWhole()) continue;
    EXPECT_TRUE(a == numbers && b == none && c == points);
    // Must stop here if the sizes differ, because the comparison below reads as many vertices as
    // were returned.
    ASSERT_EQ(d.size(), vertices.size());
    EXPECT_EQ(std::memcmp(d.data(), vertices.data(), sizeof(ModelVertex) * d.size()), 0);
  }
}
