#include <gtest/gtest.h>

#include <cmath>
#include <cstring>

#include "engine/render/models/packed_lists.h"
#include "engine/render/models/simplify_faces.h"

using namespace engine;

namespace {
using Corner = MapFaces::Corner;
constexpr int side = 16;  // of the ground, in half metres

// The ground has holes and is lit from one side.
bool IsGround(int x, int z) { return (x * 7 + z * 5) % 23 && !(x > 9 && z > 11); }
uint32_t LightAt(float x) { return uint32_t(60 + x * x * 2) * 0x10101; }

MapFaces Ground() {
  MapFaces faces;
  faces.surfaces.push_back({.colour = glm::vec3(.5f)});
  auto corner = [&](int x, int z) {
    return Corner{{float(x) / 2, 0, float(z) / 2}, {0, 1, 0}, 0, LightAt(float(x) / 2), {0, 0}};
  };
  for (int x = 0; x < side; ++x)
    for (int z = 0; z < side; ++z)
      if (IsGround(x, z))
        for (const auto& [a, b, c] : {std::array{corner(x, z), corner(x, z + 1), corner(x + 1, z + 1)},
                                      std::array{corner(x, z), corner(x + 1, z + 1), corner(x + 1, z)}})
          faces.corners.insert(faces.corners.end(), {a, b, c});
  return faces;
}

// Number of faces at that point, and their light.
int FacesAt(const MapFaces& faces, glm::vec3 p, float& light) {
  int count = 0;
  for (size_t i = 0; i < faces.corners.size(); i += 3) {
    const Corner* c = &faces.corners[i];
    auto area = [](glm::vec3 a, glm::vec3 b, glm::vec3 d) { return glm::cross(b - a, d - a).y; };
    const float whole = area(c[0].at, c[1].at, c[2].at), u = area(p, c[1].at, c[2].at) / whole,
                v = area(c[0].at, p, c[2].at) / whole;
    if (u < 0 || v < 0 || u + v > 1) continue;
    ++count;
    light = float(c[0].light & 255) * u + float(c[1].light & 255) * v + float(c[2].light & 255) * (1 - u - v);
  }
  return count;
}
}  // namespace

TEST(MapFaces, KeepGroundAndLightWhenSimplified) {
  MapFaces faces = Ground();
  const size_t before = faces.Count();
  SimplifyFaces(faces, .03f, 6);
  EXPECT_LT(faces.Count(), before / 2);
  for (int x = 0; x < side; ++x)
    for (int z = 0; z < side; ++z)
      for (glm::vec2 part : {glm::vec2(.3f, .61f), {.72f, .37f}}) {
        const glm::vec3 p((float(x) + part.x) / 2, 0, (float(z) + part.y) / 2);
        float light = 0;
        EXPECT_EQ(FacesAt(faces, p, light), IsGround(x, z)) << p.x << " " << p.z;
        if (IsGround(x, z)) EXPECT_NEAR(light, float(LightAt(p.x) & 255), 12) << p.x << " " << p.z;
      }
}

// Neighbouring cells may have different levels of detail, so a face that reaches into the next one would leave a slit.
TEST(MapFaces, StayInTheirCells) {
  const glm::vec3 normal(0, 0, 1);
  for (int sides : {8, 14, 20}) {  // a round sign in the middle of the border
    MapFaces sign;
    auto corner = [&](int i) {
      const float angle = float(i) / float(sides) * glm::radians(360.f) + .157f;
      return Corner{{mapCellSide + 2.5f * std::sin(angle), 5 + 2.5f * std::cos(angle), 1}, normal, 0};
    };
    for (int i = 0; i < sides; ++i)
      sign.corners.insert(sign.corners.end(), {Corner{{mapCellSide, 5, 1}, normal, 0}, corner(i + 1), corner(i)});
    CutAtCells(sign);
    for (const Corner& c : sign.corners) EXPECT_NEAR(c.at.x, (float(c.cell.x) + .5f) * mapCellSide, 4.2f) << sides;
  }
  // Walls overlap a little. Narrow strips would not be lit like the rest.
  const Corner low{{-.07f, 0, 1}, normal, 0}, right{{8.07f, 0, 1}, normal, 0}, high{{8.07f, 5, 1}, normal, 0};
  MapFaces wall;
  wall.corners = {low, high, right};
  CutAtCells(wall);
  EXPECT_EQ(wall.Count(), 1u);
}

TEST(CachedMap, IsReadCompletelyOrNotAtAll) {
  const std::vector<uint32_t> numbers = {7, 8, 9, 70000, 3}, none;
  const std::vector<glm::vec3> points = {{1, 2, 3}, {-4, .5f, 1e6f}};
  const std::vector<ModelVertex> corners = {{{-5, 32000, 7}, 1, 2, {3, -4, 5, 6}, {7, 8, 9, 250}},
                                            {{300, -32000, 7}, 255, 0, {-127, 0, 0, 9}, {1, 0, 0, 0}}};
  ListWriter writer;
  writer(corners);
  writer(numbers);
  writer(none);
  writer(points);
  const std::string packed = writer.Packed();
  for (size_t i = 0; i < packed.size() * 8; ++i) {
    std::string damaged = packed;
    damaged[i / 8] ^= char(1 << i % 8);
    ListReader reader(damaged);
    std::vector<ModelVertex> d;
    reader(d);  // a few bits mean nothing
    EXPECT_TRUE(d.empty() || !std::memcmp(d.data(), corners.data(), sizeof(ModelVertex) * d.size())) << "bit " << i;
  }
  for (size_t size = 0; size <= packed.size(); ++size) {
    ListReader reader(std::string_view(packed).substr(0, size));
    std::vector<ModelVertex> d;
    std::vector<uint32_t> a, b;
    std::vector<glm::vec3> c;
    reader(d);
    reader(a);
    reader(b);
    reader(c);
    EXPECT_EQ(reader.IsWhole(), size == packed.size()) << size;
    if (!reader.IsWhole()) continue;
    EXPECT_TRUE(a == numbers && b == none && c == points);
    ASSERT_EQ(d.size(), corners.size());
    EXPECT_EQ(std::memcmp(d.data(), corners.data(), sizeof(ModelVertex) * d.size()), 0);
  }
}
