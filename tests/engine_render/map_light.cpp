/*
 * Bakes light for small buildings made of boxes and checks it at single points. The boxes are read
 * as a model, turned into shadow triangles and split, and MapLight then answers for a position and
 * a normal. Fitting light to the corners of a triangle is checked separately, with values packed
 * by hand.
 */
#include "engine/render/models/map_light.h"

#include <gtest/gtest.h>

#include "engine/render/models/fitted_light.h"

using namespace engine;

// Boxes are given in centimetres, while the points that are checked later are in metres.
static MapPart PartOf(const std::string& boxes) {
  const std::string model = "<Model><Material name='m' colour='#808080'/>" + boxes + "</Model>";
  return {Model::Read({"test.xml", model, ""}), glm::mat4(1), glm::vec3(1), glm::vec3(1)};
}

TEST(MapLight, DaylightBehindAWallDoesNotShineIntoTheRoom) {
  // A closed room of 4 x 4 metres. The walls along x end inside those along z.
  MapTriangles solids = TrianglesOf({PartOf(R"(
    <Box mat="m" at="190 150 0" size="20 300 400" mirror="x"/><Box mat="m" at="0 150 190" size="400 300 20" mirror="z"/>
    <Box mat="m" at="0 310 0" size="400 20 400"/><Box mat="m" at="0 -10 0" size="400 20 400"/>)")},
                                    Model::Shadow);
  SplitLongTriangles(solids);
  const MapLamps day{.sky = glm::vec3(2), .soil = glm::vec3(2)};
  const MapLight light(solids, day);

  EXPECT_GT(light.At({2, 1.5f, 0}, {1, 0, 0}).light.x, .5f) << "outside";
  // The room ends at z = 1.8. The points beyond are inside the other wall, where light from
  // outside could creep in along the corner.
  for (const float z : {0.f, 1.7f, 1.8f, 1.9f, 2.f})
    EXPECT_LT(light.At({1.8f, 1.5f, z}, {-1, 0, 0}).light.x, .25f) << "on the inner wall at z = " << z;
}

TEST(MapLight, LampsShineOutOfTheirLanternsButNotThroughCeilings) {
  const MapPart lantern = PartOf(R"(<Box mat="m" at="0 270 0" size="40 40 40"/>)"),
                house = PartOf(R"(<Box mat="m" at="210 300 0" size="20 600 400"/>
                                  <Box mat="m" at="0 310 0" size="400 20 400"/>)");
  MapTriangles solids = TrianglesOf({house, lantern}, Model::Shadow);
  SplitLongTriangles(solids);
  // The lamp is in the middle of the solid lantern, which therefore must not block it. The two
  // points below are about 2.3 and 2.7 metres away, both well within its range, so only the
  // ceiling explains the difference.
  const MapLamps night{.lamps = {{.position = {0, 2.7f, 0}, .colour = glm::vec3(2), .range = 8}}};
  const MapLight light(solids, night);
  EXPECT_GT(light.At({2, 1.5f, 0}, {-1, 0, 0}).light.x, .3f) << "on the wall beside the lantern";
  EXPECT_LT(light.At({2, 4.5f, 0}, {-1, 0, 0}).light.x, .1f) << "on the wall upstairs";
}

TEST(FittedLight, CoveredCornersDoNotDarkenTheVisibleWall) {
  const glm::vec3 normal(0, 0, 1), bright(.6f), dark(.1f);
  MapTriangles wall;
  wall.surfaces.push_back({.colour = glm::vec3(.5f)});
  wall.vertices = {{{0, 0, 0}, normal, 0, PackLight(bright, false)},
                   {{2, 0, 0}, normal, 0, PackLight(dark, true)},
                   {{0, 2, 0}, normal, 0, PackLight(bright, false)}};
  FittedLight().Fit(wall, {{}});
  for (const MapTriangles::Vertex& vertex : wall.vertices) EXPECT_NEAR(UnpackLight(vertex.light).x, .6f, .02f);
}
