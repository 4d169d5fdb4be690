#include "engine/render/models/map_light.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(MapLight, DaylightBehindAWallDoesNotShineIntoTheRoom) {
  // A closed room of 4 x 4 metres. The walls along x end inside those along z.
  const std::shared_ptr<Model> room = Model::Read({"test.xml", R"(<Model><Material name="m" colour="#808080"/>
    <Box mat="m" at="190 150 0" size="20 300 400" mirror="x"/><Box mat="m" at="0 150 190" size="400 300 20" mirror="z"/>
    <Box mat="m" at="0 310 0" size="400 20 400"/><Box mat="m" at="0 -10 0" size="400 20 400"/></Model>)",
                                                   ""});
  MapTriangles solids = TrianglesOf({{room, glm::mat4(1), glm::vec3(1), glm::vec3(1)}}, Model::Shadow);
  SplitLongTriangles(solids);
  const MapLamps day{.sky = glm::vec3(2), .soil = glm::vec3(2)};
  const MapLight light(solids, day);

  EXPECT_GT(light.At({2, 1.5f, 0}, {1, 0, 0}).light.x, .5f) << "outside";
  for (const float z : {0.f, 1.7f, 1.8f, 1.9f, 2.f})
    EXPECT_LT(light.At({1.8f, 1.5f, z}, {-1, 0, 0}).light.x, .25f) << "on the inner wall at z = " << z;
}
